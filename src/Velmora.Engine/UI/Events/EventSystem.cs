using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Keys;

namespace Velmora.Engine.UI.Events;

/// <summary>Finds what lies under a point of the view, and turns the pointer's doings into events of the interface.</summary>
public static class EventSystem
{
    private static readonly List<Graphic> Hits = [];
    private static PointerTracker tracker = new();
    private static KeyTracker keys = new();
    private static IFocusable? focus;

    static EventSystem() => GameLoop.Resetting += Reset;

    /// <summary>What takes the typed text, if anything.</summary>
    public static IFocusable? Focus
    {
        get => focus.Alive();
        set
        {
            IFocusable? old = Focus;
            if (old == value)
                return;

            focus = value;
            Safely.Call(() => old?.OnFocusChanged(hasFocus: false));
            Safely.Call(() => value?.OnFocusChanged(hasFocus: true));
        }
    }

    /// <summary>The control that the space bar and Enter would press, while the player uses the keyboard.</summary>
    public static Control? Chosen => keys.Chosen;

    /// <summary>False while the next press only takes hold of what is chosen.</summary>
    public static bool IsChoiceHeld => keys.IsHeld;

    /// <summary>All graphics under a point of the view, front first, over all canvases; invisible ones count as well.</summary>
    public static List<Graphic> HitTest(Vector2 point)
    {
        List<Graphic> hits = [];
        HitTest(point, hits);
        return hits;
    }

    /// <summary>Puts all graphics under a point into a list that may serve again, front first.</summary>
    public static void HitTest(Vector2 point, List<Graphic> hits)
    {
        hits.Clear();
        if (!new Rect(Vector2.Zero, Screen.Size).Contains(point))
            return;

        Canvas.CollectHits(point, hits);
        hits.Reverse();
    }

    /// <summary>The nearest object, from this one upwards, that takes a kind of event.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from)
        where T : class, IPointerHandler<T>
    {
        for (SceneObject? node = from; node is not null; node = node.Parent)
        {
            if (Takes<T>(node))
                return node;
        }

        return null;
    }

    /// <summary>Sends an event to all components of one object that take it; false when none does.</summary>
    public static bool Send<T>(SceneObject target, PointerEvent pointer)
        where T : class, IPointerHandler<T>
    {
        bool isTaken = false;
        for (int i = 0, count = target.Components.Count; i < count && i < target.Components.Count; i++)
        {
            if (target.Components[i] is not T handler || !target.Components[i].IsActiveAndEnabled)
                continue;

            isTaken = true;
            Safely.Call((handler, pointer), static call => T.Call(call.handler, call.pointer));
        }

        return isTaken;
    }

    /// <summary>Whether a control came up under a finger that taps on, so that a press would not be meant for it.</summary>
    internal static bool IsTooNew(Control control) => tracker.Finger.IsSurprisedBy(control);

    internal static void Dispatch()
    {
        tracker.Step();
        keys.Step();
        Input.IsWriting = Focus is not null || KeyReach.HasField;
    }

    internal static SceneObject? FindTarget(Vector2 point)
    {
        HitTest(point, Hits);
        return Hits.Count > 0 ? Hits[0].SceneObject : null;
    }

    /// <summary>Gives the focus to what was pressed, or to nothing when that takes no text.</summary>
    internal static void FocusNear(SceneObject? pressed) => Focus = pressed?.GetComponentInParents<IFocusable>();

    /// <summary>Nobody writes into what lies on an object or below it.</summary>
    internal static void LeaveFocus(SceneObject node)
    {
        if (Focus is Component writing && writing.SceneObject.IsSelfOrBelow(node))
            Focus = null;
    }

    private static bool Takes<T>(SceneObject node)
    {
        for (int i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is T && node.Components[i].IsActiveAndEnabled)
                return true;
        }

        return false;
    }

    private static void Reset()
    {
        tracker = new PointerTracker();
        keys = new KeyTracker();
        focus = null;
        Hits.Clear();
    }
}
