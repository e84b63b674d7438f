using System.Numerics;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.UI.Avatar.Carousel;

/// <summary>
/// Pages that go round. For that the strip begins with a copy of its last page and ends with one of its first; nobody ever comes to
/// rest on a copy.
/// </summary>
public sealed class AvatarCharacterScrollRect : ScrollRectSnap, IKeyHandler
{
    /// <summary>Of the whole strip: nearer than this to an end, the view goes on from the other one.</summary>
    private const float WidestBorder = 0.1f;

    /// <summary>Parts of the whole strip that count as none.</summary>
    private const float Nothing = 1e-4f;

    private bool isScrolling;

    /// <summary>Whether the strip has the two copies.</summary>
    public bool IsLoop { get; set; } = true;

    /// <summary>Raised when the view has come to rest on a page.</summary>
    public BoundEvent OnScrollEnd { get; } = new();

    /// <summary>A single page leads nowhere.</summary>
    private bool CanWrap => IsLoop && HPageNum > 3;

    private float Step => HPageNum > 1 ? 1f / (HPageNum - 1) : 1;

    private bool IsOnTheWay => Vector2.Distance(Position, PagePosition) > Nothing;

    public void FlickL() => Flick(-1);

    public void FlickR() => Flick(1);

    public void SetHPageNum(int count) => ChangePageNum(count, vertical: 0);

    /// <summary>Shows a page without any way to it.</summary>
    public void ScrollImmediatelyTo(int page)
    {
        ScrollTo(page);
        Position = PagePosition;
        isScrolling = true;
    }

    /// <summary>Each notch of the wheel turns a page, round and round.</summary>
    public override void OnScroll(PointerEvent pointer)
    {
        int way = Math.Sign(pointer.Wheel.X - pointer.Wheel.Y);
        if (way != 0)
            Flick(way);
    }

    public bool OnKey(Key key)
    {
        if (key is not (Key.Left or Key.Right) || HPageNum < 2)
            return false;

        Flick(key is Key.Left ? -1 : 1);
        return true;
    }

    protected override void OnFrame()
    {
        // A long frame can go the whole way.
        isScrolling |= IsOnTheWay;
        base.OnFrame();
        if (IsDragging)
            return;

        if (CanWrap)
            Wrap();

        if (!isScrolling || IsOnTheWay)
            return;

        isScrolling = false;
        OnScrollEnd.Raise();
    }

    private void Flick(int way)
    {
        // Who is quick still stands on a copy.
        int page = HIndex + way;
        if (CanWrap && (page < 0 || page >= HPageNum))
        {
            Jump(-way);
            page = HIndex + way;
        }

        if (page >= 0 && page < HPageNum)
            ScrollTo(page);
    }

    private void Wrap()
    {
        float border = Math.Min(WidestBorder, Step / 2);
        if (Position.X < border)
            Jump(1);
        else if (Position.X > 1 - border)
            Jump(-1);
    }

    /// <summary>
    /// Moves the view, and the page that it is on its way to, by all real pages: the same can be seen there. A view that is on its way
    /// into the strip already has no need of it.
    /// </summary>
    private void Jump(int way)
    {
        int pages = way * (HPageNum - 2);
        if (HIndex + pages < 0 || HIndex + pages >= HPageNum)
            return;

        HIndex += pages;
        Position += new Vector2(pages * Step, 0);
        PageChanged.Raise();
    }
}
