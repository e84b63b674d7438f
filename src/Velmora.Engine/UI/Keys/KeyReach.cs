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

    /// <summary>All that can be chosen, as one reads them: a list to its end, with what it hides, before what stands behind it.</summary>
    public static IEnumerable<Control> All => Control.Shown
        .Where(CanBeChosen)
        .OrderBy(control => FindReadingPlace(FindList(control)?.Viewport ?? control.Layout))
        .ThenBy(control => FindReadingPlace(control.Layout));

    /// <summary>The things to choose from, without what leads back or stands beside them.</summary>
    public static IEnumerable<Control> Choices => All.Where(control => (control.Keys & (ControlKeys.WayBack | ControlKeys.Aside | ControlKeys.Never)) == 0);

    /// <summary>What is chosen before the player chooses: the way on, or else the first thing, or at last the way back.</summary>
    public static Control? First => Find(ControlKeys.WayOn) ?? (HasMore ? Choices.FirstOrDefault() ?? Control.Shown.FindLast(control => control.Keys is ControlKeys.WayBack && CanBeChosen(control)) : null);

    /// <summary>Spares the search where there is nothing but the story itself.</summary>
    private static bool HasMore => Control.Shown.Exists(control => (control.Keys & (ControlKeys.Aside | ControlKeys.Never)) == 0 && control.IsInteractable && !IsGround(control));

    /// <summary>The newest control that leads on, or back.</summary>
    public static Control? Find(ControlKeys way) => Control.Shown.FindLast(control => control.Keys.HasFlag(way) && CanBeChosen(control));

    /// <summary>Whether a finger could press the control, if need be once its list is scrolled there.</summary>
    public static bool CanBeChosen(Control control)
    {
        if (control is ScrollBar || control.Keys is ControlKeys.Never || !control.IsInteractable || IsGround(control))
            return false;

        if (IsScrolledAway(control))
            return IsOpen(FindList(control)!) && control.SceneObject.GetComponentsBelow<Graphic>().Any(graphic => graphic.TakesHits);

        SceneObject? taker = EventSystem.FindHandler<IPointerDown>(EventSystem.FindTarget(control.Layout.ScreenRect.Center));
        return taker == control.SceneObject || (taker?.GetComponent<Control>() is { Keys: ControlKeys.Never } && taker.IsSelfOrBelow(control.SceneObject));
    }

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

    /// <summary>Whether nothing lies over a list.</summary>
    private static bool IsOpen(ScrollView list) =>
        EventSystem.FindTarget(list.Viewport!.ScreenRect.Center)?.IsSelfOrBelow(list.SceneObject) == true;

    /// <summary>What fills the view is the ground that other things lie on.</summary>
    private static bool IsGround(Control control)
    {
        Vector2 size = control.Layout.ScreenRect.Size;
        return size.X > Screen.Width * 0.95f && size.Y > Screen.Height * 0.95f;
    }

    /// <summary>Row by row from the top, and in each from the left.</summary>
    private static (float Row, float Column) FindReadingPlace(LayoutTransform area)
    {
        Vector2 middle = area.ScreenRect.Center;
        return (-MathF.Round(middle.Y / (Screen.Height * RowHeight)), middle.X);
    }
}
