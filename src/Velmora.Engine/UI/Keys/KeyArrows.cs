using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.UI.Keys;

/// <summary>Knows where the arrow keys lead: to the nearest thing on that side.</summary>
internal static class KeyArrows
{
    /// <summary>How much worse it is to lie aside than to lie further on.</summary>
    private const float AsideWeight = 3;

    private const float OffsetWeight = 0.3f;

    /// <summary>Of two things that are equally near, the one that leads on is nearer, by so many pixels.</summary>
    private const float WayOnLead = 1;

    /// <summary>
    /// The nearest control on one side of another, first of all in the same list. Who has scrolled on from what is chosen comes back to it.
    /// </summary>
    public static Control? FindBeside(Control from, Vector2 direction)
    {
        Control[] things = FindThings(from);
        Rect place = from.Layout.ScreenRect;
        if (KeyReach.FindList(from) is { } list)
        {
            if (FindWay(list, from, direction) > 0)
                return from;

            if (FindNearest(things.Where(thing => KeyReach.FindList(thing) == list), place, direction) is { } next)
                return next;

            // A list is left as a whole: where in it something lies, perhaps out of sight, says nothing about the things around it.
            things = Array.FindAll(things, thing => KeyReach.FindList(thing) != list);
            place = list.Viewport!.ScreenRect;
        }

        return FindNearest(things.Where(thing => !KeyReach.IsScrolledAway(thing) || LiesBehindList(thing, place, direction)), place, direction)
            ?? FindAroundCorner(from, direction);
    }

    /// <summary>
    /// The list that has to be read on before the next thing above or below is chosen: more than it can show may stand between, and what
    /// stands at its end. None where a choice passes over nothing.
    /// </summary>
    public static ScrollView? FindTextBefore(Control? next, Control from, Vector2 direction)
    {
        if (direction.Y == 0)
            return null;

        if (next is not null && KeyReach.FindList(next) is { } list)
            return FindWay(list, next, direction) > list.Viewport!.Size.Y ? list : null;

        return KeyReach.FindList(from) is { Content: { } content } left && left.IsMoreHidden(direction.Y) && EndsWithText(content.ScreenRect, from.Layout.ScreenRect)
            ? left
            : null;

        bool EndsWithText(Rect list, Rect last) => (direction.Y < 0 ? last.Min.Y - list.Min.Y : list.Max.Y - last.Max.Y) > last.Height / 2;
    }

    /// <summary>All that a way can lead to. To what lies on something else one comes only from there.</summary>
    private static Control[] FindThings(Control from)
    {
        Control[] all = [.. KeyReach.All];
        return Array.FindAll(all, thing => thing != from && !all.Any(whole => whole != from && LiesOn(thing, whole) && !LiesOn(from, whole)));
    }

    /// <summary>How far a list has yet to be scrolled up or down until all of a control is in sight.</summary>
    private static float FindWay(ScrollView list, Control control, Vector2 direction) => list.FindWayTo(control.Layout, 0) * -direction.Y;

    private static Control? FindNearest(IEnumerable<Control> controls, Rect from, Vector2 direction) => controls
        .Where(control => LiesBeside(from, control.Layout.ScreenRect, direction))
        .MinBy(control => Distance(from, control.Layout.ScreenRect, direction) - (control.Keys.HasFlag(ControlKeys.WayOn) ? WayOnLead : 0));

    /// <summary>What has a use of its own for Up and Down is left at the end of its row.</summary>
    private static Control? FindAroundCorner(Control from, Vector2 direction) =>
        from is IKeyHandler && direction.X != 0 ? FindBeside(from, new Vector2(0, -direction.X)) : null;

    /// <summary>To what a list hides one comes only past all that it shows.</summary>
    private static bool LiesBehindList(Control hidden, Rect from, Vector2 direction) =>
        KeyReach.FindList(hidden)!.Viewport!.ScreenRect is var window
        && LiesBeside(from, window, direction)
        && LiesBeside(window, hidden.Layout.ScreenRect, direction);

    /// <summary>Whether a control lies on another one; in different lists they only pass each other.</summary>
    private static bool LiesOn(Control control, Control whole) =>
        control != whole
        && KeyReach.FindList(control) == KeyReach.FindList(whole)
        && whole.Layout.ScreenRect.Contains(control.Layout.ScreenRect.Center);

    /// <summary>
    /// Whether the middle of the smaller of two rectangles lies beyond the edge of the larger one, and not much more aside than on. Where
    /// one lies on the other, the larger one's middle has to lie beyond the edge of the smaller.
    /// </summary>
    private static bool LiesBeside(Rect from, Rect to, Vector2 direction)
    {
        const float Steepest = 2;
        bool isOnOther = from.Contains(to.Center) || to.Contains(from.Center);
        Vector2 size = isOnOther ? Vector2.Min(from.Size, to.Size) : Vector2.Max(from.Size, to.Size);
        float way = Vector2.Dot(to.Center - from.Center, direction);
        return way > Vector2.Dot(size / 2, Vector2.Abs(direction)) && GapAside(from, to, direction) < way * Steepest;
    }

    private static float GapAside(Rect from, Rect to, Vector2 direction)
    {
        Vector2 gap = Vector2.Abs(to.Center - from.Center) - ((from.Size + to.Size) / 2);
        return Math.Max(0, Vector2.Dot(gap, Vector2.One - Vector2.Abs(direction)));
    }

    /// <summary>How far on a rectangle lies, and how far aside, which counts little where the two overlap as seen in the direction.</summary>
    private static float Distance(Rect from, Rect to, Vector2 direction)
    {
        Vector2 way = to.Center - from.Center;
        float offset = Vector2.Dot(Vector2.Abs(way), Vector2.One - Vector2.Abs(direction));
        return Vector2.Dot(way, direction) + (GapAside(from, to, direction) * AsideWeight) + (offset * OffsetWeight);
    }
}
