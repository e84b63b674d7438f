using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.TextFields;

namespace Velmora.Engine.UI.Keys;

/// <summary>Knows which controls can be chosen by keyboard: those that a finger could press, and what only has to be scrolled to.</summary>
internal static class KeyReach
{
    /// <summary>Rows of controls are told apart by this part of the view's height.</summary>
    private const float RowHeight = 1f / 40;

    /// <summary>Of something covered this part of the view's height has to stick out, or nobody could press it.</summary>
    private const float SmallestPart = 1f / 200;

    /// <summary>
    /// All that can be chosen, as one reads them: a list to its end, with what it hides, before what stands behind it. What fills the view
    /// comes last.
    /// </summary>
    public static IEnumerable<KeyThing> Things => Control.Shown
        .Select(control => FindPlace(control) is { } place ? new KeyThing(control, place) : null)
        .OfType<KeyThing>()
        .OrderBy(thing => thing.Control.FillsView)
        .ThenBy(thing => FindReadingPlace(thing.List?.Viewport!.ScreenRect ?? thing.Place))
        .ThenBy(thing => FindReadingPlace(thing.Place));

    /// <inheritdoc cref="Things"/>
    public static IEnumerable<Control> All => Things.Select(thing => thing.Control);

    /// <summary>The things to choose from, without what leads back or stands beside them.</summary>
    public static IEnumerable<Control> Choices => All.Where(control => (control.Keys & (ControlKeys.WayBack | ControlKeys.Aside | ControlKeys.Never)) == 0);

    /// <summary>The text field of a page where there is nothing else to choose.</summary>
    public static InputField? OnlyField => Choices.Where(choice => !choice.Keys.HasFlag(ControlKeys.WayOn)).Take(2).ToArray() is [InputField only] ? only : null;

    /// <summary>Whether there is a text field that the player could write into.</summary>
    public static bool HasField => Control.Shown.Exists(control => control is InputField && CanBeChosen(control));

    /// <summary>What is chosen before the player chooses: the way on, or else the first thing, or at last the way back.</summary>
    public static Control? First => Find(ControlKeys.WayOn) ?? (HasMore ? Choices.FirstOrDefault() ?? Control.Shown.FindLast(control => control.Keys is ControlKeys.WayBack && CanBeChosen(control)) : null);

    /// <summary>
    /// Where a player comes in who goes to the things. Where all of them cost something, what leads back or to the menu is chosen only if
    /// nothing stands below it.
    /// </summary>
    public static Control? Entry => First ?? (All.ToArray() is [var top, ..] and var all
        ? Array.Find(all, control => !top.Keys.HasFlag(ControlKeys.WayBack) || control.Layout.ScreenRect.Max.Y < top.Layout.ScreenRect.Min.Y) ?? top
        : null);

    /// <summary>Spares the search where there is nothing but the story itself.</summary>
    private static bool HasMore => Control.Shown.Exists(control => (control.Keys & (ControlKeys.Aside | ControlKeys.Never)) == 0 && control.IsInteractable && !control.IsGround);

    /// <summary>The newest control that leads on, or back.</summary>
    public static Control? Find(ControlKeys way) => Control.Shown.FindLast(control => control.Keys.HasFlag(way) && CanBeChosen(control));

    /// <summary>Whether a finger could press the control, if need be once its list is scrolled there.</summary>
    public static bool CanBeChosen(Control control) => FindPlace(control) is not null;

    /// <summary>The list in which a control can be scrolled up and down.</summary>
    public static ScrollView? FindList(Control control) =>
        control.SceneObject.GetComponentInParents<ScrollView>() is { Vertical: true, Viewport: not null } list ? list : null;

    /// <summary>Whether the middle of a control is out of its list's sight.</summary>
    public static bool IsScrolledAway(Control control)
    {
        // At the very edge nothing can be pressed either.
        const float Edge = 1;
        return FindList(control) is { Viewport.ScreenRect: var window }
            && Math.Abs(control.Layout.ScreenRect.Center.Y - window.Center.Y) > (window.Height / 2) - Edge;
    }

    /// <summary>Where a finger could press the control, if need be once its list is scrolled there; none where it could not.</summary>
    private static Rect? FindPlace(Control control)
    {
        if (control is ScrollBar || control.Keys is ControlKeys.Never || !control.IsInteractable || control.IsGround)
            return null;

        Rect area = control.Layout.ScreenRect;
        if (!IsScrolledAway(control))
            return FindOpenPart(area.Intersect(new Rect(Vector2.Zero, Screen.Size)), hit => Presses(hit, control));

        return IsOpen(FindList(control)!) && control.SceneObject.GetComponentsBelow<Graphic>().Any(graphic => graphic.TakesHits) ? area : null;
    }

    /// <summary>Whether a finger on something presses a control by it.</summary>
    private static bool Presses(SceneObject hit, Control control)
    {
        SceneObject? taker = EventSystem.FindHandler<IPointerDown>(hit);
        return taker == control.SceneObject || (taker?.GetComponent<Control>() is { Keys: ControlKeys.Never } && taker.IsSelfOrBelow(control.SceneObject));
    }

    /// <summary>Whether something lies over no more than a part of a list.</summary>
    private static bool IsOpen(ScrollView list) =>
        FindOpenPart(list.Viewport!.ScreenRect, hit => hit.IsSelfOrBelow(list.SceneObject)) is not null;

    /// <summary>All of an area when a finger in its middle hits what is meant, or else the largest part that is free beside what lies there.</summary>
    private static Rect? FindOpenPart(Rect area, Predicate<SceneObject> isMeant)
    {
        if (EventSystem.FindTarget(area.Center) is not { } hit)
            return null;

        if (isMeant(hit))
            return area;

        Vector2 smallest = new(Screen.Height * SmallestPart);
        return area.Without(((LayoutTransform)hit.Transform).ScreenRect)
            .Where(part => Vector2.Min(part.Size, smallest) == smallest)
            .Select(part => FindOpenPart(part, isMeant))
            .MaxBy(part => part?.Width * part?.Height);
    }

    /// <summary>Row by row from the top, and in each from the left.</summary>
    private static (float Row, float Column) FindReadingPlace(Rect place)
    {
        Vector2 middle = place.Center;
        return (-MathF.Round(middle.Y / (Screen.Height * RowHeight)), middle.X);
    }
}
