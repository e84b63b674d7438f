using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.Keys;

/// <summary>Knows which controls can be chosen by keyboard: those that a finger could press, and what only has to be scrolled to.</summary>
internal static class KeyReach
{
    /// <summary>Rows of controls are told apart by this part of the view's height.</summary>
    private const float RowHeight = 1f / 40;

    /// <summary>How much worse it is to lie aside than to lie further on.</summary>
    private const float AsideWeight = 3;

    private const float OffsetWeight = 0.3f;

    /// <summary>Of two things that are equally near, the one that leads on is nearer, by so many pixels.</summary>
    private const float WayOnLead = 1;

    /// <summary>All that can be chosen, as one reads them.</summary>
    public static IEnumerable<Control> All => Control.Shown
        .Where(CanBeChosen)
        .OrderByDescending(control => MathF.Round(control.Layout.ScreenRect.Center.Y / (Screen.Height * RowHeight)))
        .ThenBy(control => control.Layout.ScreenRect.Center.X);

    /// <summary>The things to choose from, without what leads back or stands beside them.</summary>
    public static IEnumerable<Control> Choices => All.Where(control => (control.Keys & (ControlKeys.WayBack | ControlKeys.Aside | ControlKeys.Never)) == 0);

    /// <summary>What is chosen before the player chooses: the way on, or else the first thing, or at last the way back.</summary>
    public static Control? First => Find(ControlKeys.WayOn) ?? (HasMore ? Choices.FirstOrDefault() ?? Control.Shown.FindLast(control => control.Keys is ControlKeys.WayBack && CanBeChosen(control)) : null);

    /// <summary>Spares the search where there is nothing but the story itself.</summary>
    private static bool HasMore => Control.Shown.Exists(control => (control.Keys & (ControlKeys.Aside | ControlKeys.Never)) == 0 && control.IsInteractable && !IsGround(control));

    /// <summary>The newest control that leads on, or back.</summary>
    public static Control? Find(ControlKeys way) => Control.Shown.FindLast(control => control.Keys.HasFlag(way) && CanBeChosen(control));

    /// <summary>
    /// The nearest control on one side of another, first of all in the same list. Who has scrolled on from what is chosen comes back to it.
    /// </summary>
    public static Control? FindBeside(Control from, Vector2 direction)
    {
        Rect start = from.Layout.ScreenRect;
        if (direction.Y == 0 || FindList(from) is not { Viewport.ScreenRect: var window } list)
            return FindNearest(All, from, start, direction);

        if (list.FindWayTo(from.Layout, 0) * -direction.Y > 0)
            return from;

        // What lies out of sight has no place among the things beside the list.
        float edge = Math.Clamp(start.Min.Y, window.Min.Y, Math.Max(window.Min.Y, window.Max.Y - start.Height));
        return FindNearest(All.Where(control => FindList(control) == list), from, start, direction)
            ?? FindNearest(All.Where(control => FindList(control) != list), from, start with { Min = start.Min with { Y = edge } }, direction);
    }

    /// <summary>Whether the control reacts and nothing lies over it. What is scrolled out of sight counts, as its list can be reached.</summary>
    public static bool CanBeChosen(Control control)
    {
        if (control is ScrollBar || control.Keys is ControlKeys.Never || !control.IsInteractable || IsGround(control))
            return false;

        Vector2 place = control.Layout.ScreenRect.Center;
        if (FindList(control) is { Viewport.ScreenRect: var window } list && (place.Y < window.Min.Y || place.Y > window.Max.Y))
            return EventSystem.FindTarget(window.Center)?.IsSelfOrBelow(list.SceneObject) == true;

        SceneObject? taker = EventSystem.FindHandler<IPointerDown>(EventSystem.FindTarget(place));
        return taker == control.SceneObject || (taker?.GetComponent<Control>() is { Keys: ControlKeys.Never } && taker.IsSelfOrBelow(control.SceneObject));
    }

    /// <summary>The list in which a control can be scrolled up and down.</summary>
    public static ScrollView? FindList(Control control) =>
        control.SceneObject.GetComponentInParents<ScrollView>() is { Vertical: true, Viewport: not null } list ? list : null;

    /// <summary>
    /// The list that has to be read on before the next thing above or below is chosen: more than it can show may stand between, and what
    /// stands at its end. None where a choice passes over nothing.
    /// </summary>
    public static ScrollView? FindTextBefore(Control? next, Control from, Vector2 direction)
    {
        if (direction.Y == 0)
            return null;

        if (next is not null && FindList(next) is { } list)
            return list.FindWayTo(next.Layout, 0) * -direction.Y > list.Viewport!.Size.Y ? list : null;

        return FindList(from) is { Content: { } content } left && left.IsMoreHidden(direction.Y) && EndsWithText(content.ScreenRect, from.Layout.ScreenRect)
            ? left
            : null;

        bool EndsWithText(Rect list, Rect last) => (direction.Y < 0 ? last.Min.Y - list.Min.Y : list.Max.Y - last.Max.Y) > last.Height / 2;
    }

    /// <summary>What fills the view is the ground that other things lie on.</summary>
    private static bool IsGround(Control control)
    {
        Vector2 size = control.Layout.ScreenRect.Size;
        return size.X > Screen.Width * 0.95f && size.Y > Screen.Height * 0.95f;
    }

    private static Control? FindNearest(IEnumerable<Control> controls, Control from, Rect start, Vector2 direction) => controls
        .Where(control => control != from && LiesBeside(start, control.Layout.ScreenRect, direction))
        .MinBy(control => Distance(start, control.Layout.ScreenRect, direction) - (control.Keys.HasFlag(ControlKeys.WayOn) ? WayOnLead : 0));

    /// <summary>Whether the middle of the smaller of two rectangles lies beyond the edge of the larger one, and not much more aside than on.</summary>
    private static bool LiesBeside(Rect from, Rect to, Vector2 direction)
    {
        const float Steepest = 2;
        float way = Vector2.Dot(to.Center - from.Center, direction);
        return way > Vector2.Dot(Vector2.Max(from.Size, to.Size) / 2, Vector2.Abs(direction)) && GapAside(from, to, direction) < way * Steepest;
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
