using System.Numerics;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Tests.Drawing;

public sealed class SceneRendererTests : EngineTest
{
    private static readonly Sprite Square = new(Texture.White) { PixelsPerUnit = 1 };

    [Fact]
    public void What_lies_further_away_is_drawn_first_and_equals_in_the_order_of_their_creation()
    {
        Make<Camera>();
        SceneObject far = new("far") { Transform = { LocalPosition = new(0, 0, 10) } };
        Show("near", z: -1);
        Show("first", z: 2);
        Show("second", z: 2);
        Show("child", z: -8.5f, far);
        Show("small step behind", z: 2.0001f);

        Assert.Equal(["small step behind", "first", "second", "child", "near"], Drawn());
    }

    [Fact]
    public void Cameras_draw_their_layers_in_their_own_order()
    {
        Camera late = Make<Camera>("late");
        late.Depth = 1;
        late.LayerMask = 1 << 3;
        Camera early = Make<Camera>("early");
        early.LayerMask = 1 << 5;
        Show("on 3", layer: 3);
        Show("on 5", layer: 5);
        Show("on none");

        Assert.Equal(["on 5", "on 3"], Drawn());
        Assert.Equal([early, late, null], Backend.LastFrame!.Passes.Select(pass => pass.Camera));

        late.Enabled = false;
        Assert.Equal(["on 5"], Drawn());
    }

    [Fact]
    public void What_is_off_or_gone_is_not_drawn_and_comes_back_once()
    {
        Make<Camera>();
        SpriteRenderer sprite = Show("sprite");
        Show("destroyed").SceneObject.Destroy();
        Assert.Equal(["sprite"], Drawn());

        sprite.SceneObject.IsActive = false;
        sprite.SceneObject.IsActive = true;
        Assert.Equal(["sprite"], Drawn());

        sprite.Enabled = false;
        Assert.Empty(Drawn());
    }

    [Fact]
    public void A_renderer_writes_to_a_material_of_its_own_and_drops_it_with_the_next_one()
    {
        var shared = new Material("Sepia") { Color = new(1, 1, 0) };
        SpriteRenderer one = Show("one");
        SpriteRenderer two = Show("two");
        one.Material = two.Material = shared;

        one.OwnMaterial.Color = Color.Black;
        Assert.Equal((Color.Black, new Color(1, 1, 0)), (one.Material.Color, two.Material.Color));

        one.Material = shared;
        Assert.Same(shared, one.Material);
    }

    [Fact]
    public void A_camera_maps_between_screen_and_world()
    {
        Backend.WindowSize = (600, 1000);
        Camera camera = Make<Camera>();
        camera.HalfHeight = 5;
        camera.Transform.Position = new(10, 20, -3);

        Assert.Equal(new Vector2(6, 10), camera.ViewSize);
        Assert.Equal(new Vector2(0, 1000), camera.ToScreen(new(7, 25, 4)));
        Assert.Equal(new Vector3(7, 25, -3), camera.ToWorld(new(0, 1000)));
    }

    [Fact]
    public void Bounds_in_the_world_hold_a_turned_and_mirrored_picture()
    {
        SpriteRenderer sprite = Make<SpriteRenderer>();
        sprite.Sprite = new Sprite(Texture.Create("wide", 4, 2)) { PixelsPerUnit = 1, Pivot = Vector2.Zero };
        sprite.Transform.LocalScale = new(-2, 1, 1);
        sprite.Transform.LocalAngle = 90;

        Rect bounds = sprite.WorldBounds;
        Assert.Equal(-2, bounds.Min.X, 4);
        Assert.Equal(-8, bounds.Min.Y, 4);
        Assert.Equal(2, bounds.Width, 4);
        Assert.Equal(8, bounds.Height, 4);
    }

    [Fact]
    public void A_burst_spreads_until_its_lifetime_is_over()
    {
        Make<Camera>();
        ParticleBurst burst = Make<ParticleBurst>();

        Step(0);
        Step(burst.StartLifetime / 4);
        Mesh particles = Backend.LastFrame!.Items.Single().Mesh;
        Assert.Equal(burst.Count * 4, particles.Vertices.Count);
        Assert.All(particles.Vertices, corner => Assert.InRange(corner.Position.Length(), 0.1f, burst.Reach));

        Steps((int)(burst.StartLifetime / Frame));
        Assert.Empty(Backend.LastFrame!.Items);
    }

    private static SpriteRenderer Show(string name, float z = 0, SceneObject? parent = null, int layer = 0)
    {
        SpriteRenderer renderer = Make<SpriteRenderer>(name, parent);
        renderer.SceneObject.Layer = layer;
        renderer.Transform.LocalPosition = new(0, 0, z);
        renderer.Sprite = Square;
        return renderer;
    }

    private string[] Drawn()
    {
        Step();
        return [.. Backend.LastFrame!.Items.Select(item => ((SpriteRenderer)item.Source!).Name)];
    }
}
