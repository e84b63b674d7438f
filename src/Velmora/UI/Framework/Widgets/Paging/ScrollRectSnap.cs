using System.Numerics;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>
/// A scroll view whose content is a strip of pages, evenly spaced. Let go, it glides to a page: the one it was on, or the next
/// one when it was drawn far enough.
/// </summary>
public class ScrollRectSnap : ScrollView
{
    /// <summary>Parts of the whole strip; nearer than this the page is there.</summary>
    private const float Still = 0.009f;

    /// <summary>The page across, from 0.</summary>
    public int HIndex { get; protected set; }

    /// <summary>The page upwards, from 0.</summary>
    public int VIndex { get; private set; }

    /// <summary>How many pages lie side by side. Fewer than two don't snap.</summary>
    public int HPageNum { get; set; } = 4;

    /// <summary>How many pages lie above each other.</summary>
    public int VPageNum { get; set; }

    /// <summary>How fast the view glides: the part of the way that it goes, by second.</summary>
    public float Smoothness { get; set; } = 15;

    /// <summary>The part of a page that a drag must cover to change it.</summary>
    public float ScrollWeight { get; set; } = 0.1f;

    /// <summary>Raised when another page is on its way, or there are more or fewer of them.</summary>
    public BoundEvent PageChanged { get; } = new();

    /// <summary>Where the view is on its way to.</summary>
    protected Vector2 PagePosition => new(FindPage(HIndex, HPageNum, Horizontal) ?? Position.X, FindPage(VIndex, VPageNum, Vertical) ?? Position.Y);

    /// <summary>Sends the view to a page across.</summary>
    public void ScrollTo(int page)
    {
        HIndex = page;
        VIndex = 0;
        PageChanged.Raise();
    }

    public void ChangePageNum(int horizontal, int vertical)
    {
        HPageNum = horizontal;
        VPageNum = vertical;
        PageChanged.Raise();
    }

    public override void OnDragEnd(PointerEvent pointer)
    {
        base.OnDragEnd(pointer);
        HIndex = Turn(HIndex, HPageNum, Horizontal, Position.X);
        VIndex = Turn(VIndex, VPageNum, Vertical, Position.Y);
        PageChanged.Raise();
    }

    /// <summary>Each notch of the wheel turns a page.</summary>
    public override void OnScroll(PointerEvent pointer)
    {
        int page = Math.Clamp(HIndex - Math.Sign(pointer.Wheel.Y - pointer.Wheel.X), 0, Math.Max(0, HPageNum - 1));
        if (page != HIndex)
            ScrollTo(page);
    }

    protected override void OnFrame()
    {
        Vector2 target = PagePosition;
        if (IsDragging || Position == target)
            return;

        StopMovement();
        Position = Vector2.Lerp(Position, target, Math.Min(1, Smoothness * Clock.DeltaTime));
        if (Vector2.Distance(Position, target) < Still)
            Position = target;
    }

    /// <summary>Where a page shows; none along an axis without pages.</summary>
    private static float? FindPage(int index, int count, bool canScroll) => canScroll && count > 1 ? index / (count - 1f) : null;

    /// <summary>However far and fast the drag was, it leads to a neighbour at most.</summary>
    private int Turn(int index, int count, bool canScroll, float position)
    {
        if (!canScroll || count < 2)
            return index;

        float way = (position * (count - 1)) - index;
        int turn = way >= ScrollWeight ? 1 : way <= -ScrollWeight ? -1 : 0;
        return Math.Clamp(index + turn, 0, count - 1);
    }
}
