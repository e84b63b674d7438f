/*
 * Checks drawing by the colours of single pixels. Each test builds a small scene with MakeCamera,
 * Show or MakeItem, lets Step draw it and then reads places of the picture, whose pixels are
 * counted from the bottom left. The layer given to a camera is also its depth and its only visible
 * layer, so a picture is drawn by the camera of the same number.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Effects;
using Velmora.Engine.Drawing.Frames;

namespace Velmora.WindowTests.Drawing;

public sealed class PaintingTests : WindowTest
{
    private static readonly Color Red = new(1, 0, 0);
    private static readonly Color Green = new(0, 1, 0);
    private static readonly Color Blue = new(0, 0, 1);
    /// <summary>
    /// Red has a weight of 0.299 in the brightness of a colour, so pure red turns into this grey.
    /// </summary>
    private static readonly Color Grey = new(0.299f, 0.299f, 0.299f);

    [WindowFact]
    public void Pictures_stand_upright_with_their_colours_and_mix_by_alpha()
    {
        MakeCamera(Blue);
        // The rows run from the bottom up: red and green, then a transparent texel and a half
        // transparent white one. Two texels at 0.01 a unit span 200 pixels, from 50 to 250 across
        // and 100 to 300 up, so the asserts hit the middle of each texel.
        byte[] pixels = [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 0, 0, 255, 255, 255, 128];
        Texture texture = Texture.FromPixels("four", 2, 2, pixels)!;
        texture.Filter = TextureFilter.Sharp;
        Show(new Sprite(texture) { PixelsPerUnit = 0.01f });

        Step();

        AssertPixel(Red, 100, 150);
        AssertPixel(Green, 200, 150);
        AssertPixel(Blue, 100, 250);
        AssertPixel(new Color(0.5f, 0.5f, 1), 200, 250);
    }

    [WindowFact]
    public void What_cannot_be_seen_of_a_picture_does_not_darken_its_edge()
    {
        MakeCamera(Color.White);
        Texture texture = Texture.FromPixels("edge", 2, 1, [255, 255, 255, 255, 0, 0, 0, 0])!;
        Show(new Sprite(texture) { PixelsPerUnit = 0.01f });

        Step();
        // The middle of the picture is where its two texels blend. Averaged without regard to
        // alpha they give a grey of 0.5 at alpha 0.5, which would darken the white behind to 0.75.
        AssertPixel(Color.White, 150, 200);
    }

    [WindowFact]
    public void A_plain_area_turns_grey_as_a_picture_does()
    {
        MakeCamera(Blue);
        SpriteRenderer area = Show();
        (area.Color, area.Material) = (Red, new Material("Greyscale"));

        Step();
        AssertPixel(Grey, 150, 200);
    }

    [WindowFact]
    public void An_effect_treats_one_camera_alone_and_keeps_half_transparent_edges()
    {
        MakeCamera(Red);
        Camera second = MakeCamera(null, layer: 1);
        second.SceneObject.AddComponent<GreyscaleEffect>();
        Show(layer: 1).Color = Red.WithAlpha(0.5f);

        Step();
        AssertPixel(Red, 20, 20);
        // The grey keeps its alpha of 0.5, so half of the red behind it remains: (0.65, 0.15,
        // 0.15).
        AssertPixel(Color.Lerp(Red, Grey, 0.5f), 150, 200);
    }

    [WindowFact]
    public void An_effect_on_the_frame_treats_all_before_it_and_nothing_after()
    {
        MakeCamera(Red);
        Camera treating = MakeCamera(null, layer: 1);
        treating.TreatsFrame = true;
        GreyscaleEffect effect = treating.SceneObject.AddComponent<GreyscaleEffect>();
        MakeCamera(null, layer: 2);
        Show(layer: 2).Color = Green;

        Step();
        AssertPixel(Grey, 20, 20);
        AssertPixel(Green, 150, 200);

        effect.Enabled = false;
        Step();
        AssertPixel(Red, 20, 20);
    }

    [WindowFact]
    public void A_camera_draws_into_a_texture_that_is_shown_like_any_other()
    {
        Camera inner = MakeCamera(null, layer: 1);
        // MakeCamera has set the depth to 1; the texture has to be drawn before the camera at
        // depth 0 shows it.
        inner.Depth = -1;
        inner.Target = Texture.Create("inner", 100, 100);
        Show(layer: 1).Color = Green.WithAlpha(0.5f);
        MakeCamera(Red);
        Show(new Sprite(inner.Target) { PixelsPerUnit = 0.5f });

        Step();
        AssertPixel(new Color(0.5f, 0.5f, 0), 150, 200);
        // This lies inside the shown texture, which spans 50 to 250 by 100 to 300, but outside its
        // green square, so the texture has to stay transparent there.
        AssertPixel(Red, 60, 110);
    }

    [WindowFact]
    public void Clips_and_masks_cut_what_is_seen_through_them()
    {
        MakeCamera(Blue);
        // The mask is placed in units around the middle, covering pixels 150 to 250 across; its
        // alpha of 0.5 halves the red seen through it.
        var mask = new DrawMask { Shape = MakeItem(new Rect(0, -100, 100, 200)) with { Color = Color.White.WithAlpha(0.5f) } };
        var shapes = new SceneObject("shapes").AddComponent<Shapes>();
        shapes.Items.Add(MakeItem(new Rect(-100, -100, 200, 200)) with { Color = Red, Mask = mask });
        // The clip counts pixels from the bottom left: 50 + 30 and 100 + 50 make 79 and 149 the
        // last ones inside.
        shapes.Items.Add(MakeItem(new Rect(-100, -100, 200, 200)) with { Color = Green, Clip = new Rect(50, 100, 30, 50) });

        Step();
        AssertPixel(Blue, 100, 200);
        AssertPixel(new Color(0.5f, 0, 0.5f), 200, 200);
        AssertPixel(Green, 79, 149);
        AssertPixel(Blue, 80, 149);
        AssertPixel(Blue, 79, 150);
    }

    [WindowFact]
    public void The_view_keeps_its_shape_in_a_wide_window()
    {
        MakeCamera(Red);
        Screen.IsLying = true;
        Step(2);

        AssertPixel(Red, Picture.Width / 2, Picture.Height / 2);
        Assert.True(Picture.Width > Picture.Height);
    }

    private static DrawItem MakeItem(Rect area)
    {
        var mesh = new Mesh();
        mesh.AddQuad(area, Rect.Unit, Color.White);
        return new DrawItem { Mesh = mesh, Matrix = Matrix4x4.Identity };
    }

    /// <summary>A camera whose units are pixels, over all before it.</summary>
    private static Camera MakeCamera(Color? clear, int layer = 0)
    {
        Camera camera = new SceneObject("camera").AddComponent<Camera>();
        // Half of the 400 pixels of the view, which puts the origin at pixel (150, 200).
        camera.HalfHeight = 200;
        camera.Depth = layer;
        camera.LayerMask = 1u << layer;
        camera.ClearColor = clear;
        return camera;
    }

    /// <summary>A picture in the middle; a white square of 100 pixels if none is given.</summary>
    private static SpriteRenderer Show(Sprite? sprite = null, int layer = 0)
    {
        SpriteRenderer renderer = new SceneObject("picture") { Layer = layer }.AddComponent<SpriteRenderer>();
        renderer.Sprite = sprite ?? new Sprite(Texture.White) { PixelsPerUnit = 0.01f };
        return renderer;
    }

    private sealed class Shapes : Renderer
    {
        public List<DrawItem> Items { get; } = [];

        public override Rect Bounds => default;

        protected internal override void Draw(DrawList list) => list.Items.AddRange(Items);
    }
}
