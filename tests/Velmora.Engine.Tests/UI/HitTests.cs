using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Tests.UI;

public sealed class HitTests : CanvasTest
{
    private static readonly Vector2 Point = new(150, 150);
    private static readonly Rect Area = new(100, 100, 100, 100);

    [Fact]
    public void Hits_come_front_first_over_all_canvases()
    {
        Place<Graphic>("back", Area);
        Graphic invisible = Place<Graphic>("invisible", Area);
        invisible.Color = Color.Clear;
        Place<Graphic>("beside", new Rect(300, 100, 50, 50));
        Place<Graphic>("open", Area).TakesHits = false;

        var other = new SceneObject("other", isLayout: true);
        other.AddComponent<Canvas>().Order = -1;
        Place<Graphic>("lower canvas", Area, other);

        Assert.Equal(["invisible", "back", "lower canvas"], HitNames());
    }

    [Fact]
    public void Groups_let_taps_through_or_swallow_them()
    {
        Place<Graphic>("behind", Area);
        CanvasGroup group = Place<CanvasGroup>("group", Area);
        Place<Graphic>("in group", new Rect(0, 0, 100, 100), group.SceneObject);

        group.Interactable = false;
        group.Alpha = 0;
        Assert.Equal(["in group", "behind"], HitNames());

        group.TakesInput = false;
        Assert.Equal(["behind"], HitNames());
    }

    [Fact]
    public void A_group_on_a_canvas_reaches_the_canvases_in_it()
    {
        Graphic graphic = Place<Graphic>("graphic", Area);
        graphic.SceneObject.AddComponent<Canvas>();
        CanvasGroup group = Root.AddComponent<CanvasGroup>();
        group.Alpha = 0.5f;

        Step();
        Assert.Equal(0.5f, Backend.LastFrame!.Items[0].Color.A);

        group.TakesInput = false;
        Assert.Empty(HitNames());
    }

    [Fact]
    public void Only_what_a_clip_leaves_is_hit()
    {
        RectClip clip = Place<RectClip>("clip", Area);
        Place<Graphic>("content", new Rect(-200, -200, 1000, 1000), clip.SceneObject);

        Assert.Equal(["content"], HitNames());
        Assert.Empty(EventSystem.HitTest(new Vector2(250, 150)));
    }

    [Fact]
    public void Turned_mirrored_and_flat_rectangles_are_hit_where_they_are_seen()
    {
        Graphic graphic = Place<Graphic>("graphic", Area);
        graphic.Layout.Pivot = new Vector2(0.5f);
        graphic.Layout.AnchoredPosition = Point;
        graphic.Layout.SizeOffset = new Vector2(200, 20);

        graphic.Layout.LocalAngle = 90;
        Assert.Single(EventSystem.HitTest(Point + new Vector2(0, 90)));
        Assert.Empty(EventSystem.HitTest(Point + new Vector2(90, 0)));

        graphic.Layout.LocalScale = new Vector3(-1, 1, 1);
        Assert.Single(EventSystem.HitTest(Point + new Vector2(0, 90)));

        graphic.Layout.LocalScale = new Vector3(0, 1, 1);
        Assert.Empty(EventSystem.HitTest(Point));
    }

    private static IEnumerable<string> HitNames() => EventSystem.HitTest(Point).Select(hit => hit.Name);
}
