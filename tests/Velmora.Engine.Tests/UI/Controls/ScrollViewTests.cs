/*
 * Checks how a ScrollView moves its content by code, drag, wheel and scroll bar, and where it
 * comes to rest. The constructor sets up view and content for all tests, which then mostly read
 * content.AnchoredPosition.Y: 200 is the top end and 1000 the bottom end. Throw plays a quick drag
 * with a release at its end. The moves list holds the heights that the view has told its
 * listeners.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.Tests.UI.Controls;

/// <summary>A view of 200 × 200 on a content that is 200 wide and 1000 high and begins at its top.</summary>
public sealed class ScrollViewTests : CanvasTest
{
    private readonly ScrollView view;
    private readonly LayoutTransform content;
    private readonly List<float> moves = [];

    public ScrollViewTests()
    {
        view = Place<ScrollView>("view", new Rect(100, 100, 200, 200));
        view.SceneObject.AddComponent<Graphic>();
        content = Place<Graphic>("content", new Rect(0, -800, 200, 1000), view.SceneObject).Layout;
        // The pivot goes to the upper right corner, and the position is set again to match. From
        // here on, the content's height is that of its upper edge above the lower edge of the
        // view.
        content.Pivot = Vector2.One;
        content.AnchoredPosition = new Vector2(200, 200);
        view.Content = content;
        // One frame passes before listening starts, so that moves from the setup do not get into
        // the list.
        Step();
        view.Moved.Add(position => moves.Add(position.Y));
    }

    [Fact]
    public void Positions_run_from_the_bottom_up()
    {
        Assert.Equal(new Vector2(0, 1), view.Position);

        view.Position = new Vector2(0, 0.25f);
        // The way is 1000 - 200 = 800 long and position 0 lies at 1000, so 0.25 gives 1000 - 0.25
        // × 800 = 800.
        Assert.Equal(800, content.AnchoredPosition.Y, 0.01f);

        // The content is now lower than the view. There is no way to go, and the position is 0.
        content.SizeOffset = new Vector2(200, 150);
        Assert.Equal(Vector2.Zero, view.Position);
    }

    [Fact]
    public void It_tells_its_moves_once_a_frame()
    {
        view.Position = Vector2.Zero;
        view.Position = new Vector2(0, 0.5f);
        Assert.Empty(moves);

        Steps(3);
        // Only the last of the two positions is told, and the frames without a move tell nothing.
        Assert.Equal([0.5f], moves);
    }

    [Fact]
    public void A_throw_glides_and_a_press_holds_it()
    {
        Throw(by: 10);
        float released = content.AnchoredPosition.Y;
        Assert.True(view.Velocity.Y > 300, $"{view.Velocity}");

        Steps(5);
        Assert.True(content.AnchoredPosition.Y > released + 20);

        // The press alone stops the glide; no drag is needed.
        Press(150, 150);
        float held = content.AnchoredPosition.Y;
        Steps(5);
        Assert.Equal(held, content.AnchoredPosition.Y);
    }

    [Fact]
    public void A_drag_ends_when_the_view_is_switched_off()
    {
        int ends = 0;
        view.DragEnded.Add(() => ends++);
        Press(150, 150);
        MoveTo(150, 200);
        view.SceneObject.IsActive = false;
        // The drag has already ended with the switching off, so the release must not end it a
        // second time.
        Release();
        Assert.Equal((1, false), (ends, view.IsDragging));
    }

    [Fact]
    public void Without_inertia_it_stands_where_it_is_let_go()
    {
        view.Inertia = false;
        Throw(by: 10);
        float released = content.AnchoredPosition.Y;
        Steps(5);
        Assert.Equal(released, content.AnchoredPosition.Y);
    }

    [Theory]
    [InlineData(ScrollEnds.Elastic, 100, 199, 200)]
    [InlineData(ScrollEnds.Firm, 200, 200, 200)]
    [InlineData(ScrollEnds.None, 100, 100, 100)]
    public void Drawn_beyond_its_end_the_content_follows_the_rule(ScrollEnds ends, float lowest, float highest, float rest)
    {
        view.Ends = ends;
        view.Inertia = false;
        Press(150, 250);
        // The first 10 pixels only begin the drag. The content follows from 240 on, 100 pixels
        // down.
        MoveTo(150, 240);
        MoveTo(150, 140);
        Assert.InRange(content.AnchoredPosition.Y, lowest, highest);

        Release();
        Steps(60);
        Assert.Equal(rest, content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void The_wheel_moves_it_and_stops_at_the_end()
    {
        MoveTo(150, 150);
        Backend.Next.Wheel = new Vector2(0, -1);
        Steps(60);
        // One notch moves the content by 120. The wheel counts for one frame only, though 60 pass
        // while the content comes to rest.
        Assert.Equal(320, content.AnchoredPosition.Y, 0.01f);

        // Five notches back would be 600, but only 120 are left to the top.
        Backend.Next.Wheel = new Vector2(0, 5);
        Steps(60);
        Assert.Equal(200, content.AnchoredPosition.Y, 0.01f);
    }

    [Theory]
    [InlineData(-1, 350)]
    [InlineData(-2, 500)]
    [InlineData(-9, 1000)]
    public void It_rests_only_where_a_line_begins_or_at_the_end(int notches, float rest)
    {
        view.LineHeight = 150;
        MoveTo(150, 150);
        Backend.Next.Wheel = new Vector2(0, notches);
        Steps(90);
        Assert.Equal(rest, content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void A_closed_axis_does_not_move()
    {
        view.Vertical = false;
        Throw(by: 10);
        Assert.Equal(200, content.AnchoredPosition.Y);
    }

    [Fact]
    public void A_bar_shows_the_part_and_moves_it()
    {
        ScrollBar bar = Place<ScrollBar>("bar", new Rect(300, 100, 10, 200));
        bar.Origin = Side.Bottom;
        bar.Handle = Place<Graphic>("handle", default, bar.SceneObject).Layout;
        view.VerticalBar = bar;
        Step();
        // The view shows 200 of 1000, so the size is 0.2. The handle is 0.2 × 200 = 40 high and,
        // at value 1, begins at 300 - 40 = 260.
        Assert.Equal((1, 0.2f), (bar.Value, bar.Size));
        Assert.Equal(new Rect(300, 260, 10, 40), bar.Handle.ScreenRect with { Size = new Vector2(10, 40) });

        // The bar and the view lead each other in turn; either change reaches the other side with
        // the next frame.
        bar.Value = 0.5f;
        Step();
        Assert.Equal(0.5f, view.Position.Y, 0.001f);

        view.Position = Vector2.Zero;
        Step();
        Assert.Equal(0, bar.Value);
    }

    private void Throw(float by)
    {
        Press(150, 150);
        // Eight frames of even movement give the view a speed to measure. The release follows
        // without a pause, which could let that speed fade.
        for (int i = 1; i <= 8; i++)
            MoveTo(150, 150 + (i * by));

        Release();
    }
}
