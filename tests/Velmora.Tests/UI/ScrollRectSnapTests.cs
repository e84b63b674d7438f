using System.Numerics;
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.Tests.UI;

public sealed class ScrollRectSnapTests : EngineTest
{
    private readonly ScrollRectSnap pages;

    public ScrollRectSnapTests()
    {
        var canvas = new SceneObject("canvas", isLayout: true);
        canvas.AddComponent<Canvas>();
        var view = new SceneObject("view", canvas, isLayout: true);
        ((LayoutTransform)view.Transform).Size = new Vector2(100);
        var content = (LayoutTransform)new SceneObject("content", view, isLayout: true).Transform;
        content.Size = new Vector2(400, 100);
        pages = view.AddComponent<ScrollRectSnap>();
        pages.Content = content;
        pages.Vertical = false;
        Steps(60);
    }

    [Theory]
    [InlineData(1, 0.37f, 2)]
    [InlineData(1, 0.36f, 1)]
    [InlineData(1, 0.29f, 0)]
    [InlineData(0, 0.9f, 1)]
    [InlineData(3, 1, 3)]
    public void A_drag_turns_one_page_at_most(int page, float letGoAt, int expected)
    {
        pages.ScrollTo(page);
        Steps(60);
        pages.OnDragBegin(new PointerEvent(default));
        pages.Position = new Vector2(letGoAt, 0);
        pages.OnDragEnd(new PointerEvent(default));
        Assert.Equal(expected, pages.HIndex);

        Steps(60);
        Assert.Equal(expected / 3f, pages.Position.X, 3);
    }

    [Fact]
    public void Arrows_show_where_there_is_a_page_to_turn_to()
    {
        FlickButtonUI back = MakeArrow(FlickButtonUI.Direction.Left);
        FlickButtonUI next = MakeArrow(FlickButtonUI.Direction.Right);
        Step();
        Assert.Equal((false, true), (back.SceneObject.IsActive, next.SceneObject.IsActive));

        next.OnClick();
        next.OnClick();
        next.OnClick();
        next.OnClick();
        Assert.Equal(3, pages.HIndex);
        Assert.Equal((true, false), (back.SceneObject.IsActive, next.SceneObject.IsActive));
    }

    private FlickButtonUI MakeArrow(FlickButtonUI.Direction direction)
    {
        FlickButtonUI arrow = Make<FlickButtonUI>();
        arrow.To = direction;
        arrow.ScrollTarget = pages;
        return arrow;
    }
}
