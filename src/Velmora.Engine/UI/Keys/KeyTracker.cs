using System.Numerics;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.TextFields;

namespace Velmora.Engine.UI.Keys;

/// <summary>
/// Lets the keyboard do what a finger does. While it is in use one control is chosen, which the space bar and Enter press; the
/// arrow keys and Tab lead to others. Keys that nobody here has use for are left to the rest of the game.
/// </summary>
internal sealed class KeyTracker
{
    /// <summary>
    /// Who turns pages with the space bar decides nothing by it: what the player did not choose is pressed only when so many
    /// seconds have passed without such a key.
    /// </summary>
    private const double Pause = 0.7;

    /// <summary>A mouse that is only touched moves no further than this, in pixels.</summary>
    private const float Touch = 2;

    private const float PageNotches = 4;

    /// <summary>Room that is kept above and below what a list scrolls to, in units of the canvas. A list may show there that it goes on.</summary>
    private const float ListMargin = 64;

    /// <summary>What was chosen when something came up over it, the last one last.</summary>
    private readonly List<Control> covered = [];

    private readonly KeyFinger finger = new();
    private readonly KeyPen pen = new();

    /// <summary>The keys that have ever turned a page of the story, whatever was done meanwhile: a habit does not end with a choice.</summary>
    private readonly HashSet<Key> turners = [];

    /// <summary>When the story's last page was turned; none once the player has done anything else.</summary>
    private double? page;

    private Control? chosen;
    private bool isByPlayer;
    private bool isInUse;
    private double calmSince;
    private Vector2 lastPointer;

    /// <summary>What the space bar and Enter would press.</summary>
    public Control? Chosen => chosen.Alive();

    /// <summary>False while the next press only takes hold of the choice, since the player may have meant to turn one more page.</summary>
    public bool IsHeld => isByPlayer || page is null || Chosen?.Keys.HasFlag(ControlKeys.WayOn) == true;

    /// <summary>What the middle of the view shows.</summary>
    private static SceneObject? Middle => EventSystem.FindTarget(Drawing.Screen.Size / 2);

    /// <summary>Whether all that can be chosen stands aside of a ground that has a use for keys itself: an arrow that finds nothing leads back there.</summary>
    private static bool IsAsideOfGround => KeyReach.First is null && Middle?.GetComponentInParents<IKeyHandler>() is Control;

    public void Step()
    {
        if (Input.WasButtonPressed(0) || Vector2.Distance(Input.PointerPosition, lastPointer) > Touch)
            Leave();

        lastPointer = Input.PointerPosition;
        finger.Step();
        if (Chosen is null || !KeyReach.CanBeChosen(Chosen))
        {
            if (Chosen is not null)
                covered.Add(Chosen);

            Choose(null, isByPlayer: false);
        }

        // A way on may open while the player waits.
        if (Chosen is not null && !isByPlayer && !Chosen.Keys.HasFlag(ControlKeys.WayOn) && KeyReach.Find(ControlKeys.WayOn) is { } wayOn)
            Choose(wayOn, isByPlayer: false);

        // Enter leads on from a text, so the ring must not stay elsewhere.
        if (pen.Step(Chosen, isByPlayer) is { } field && field != Chosen)
            Choose(null, isByPlayer: false);

        foreach (Key key in Input.NewKeys)
        {
            if (finger.IsDownBy(key) || Take(key))
                Input.Take(key);
        }

        if (isInUse && Chosen is null)
            Choose(EventSystem.Focus is null ? FindCovered() ?? KeyReach.First : KeyReach.Find(ControlKeys.WayOn), isByPlayer: false);
    }

    /// <summary>Asks the handlers of keys from an object upwards. A control that is not chosen has no say while another one is.</summary>
    private static bool Ask(SceneObject? from, Key key, bool withControls = true)
    {
        bool isTaken = false;
        for (SceneObject? node = from; node is not null && !isTaken; node = node.Parent)
        {
            for (int i = 0; i < node.Components.Count && !isTaken; i++)
            {
                if (node.Components[i] is IKeyHandler handler && node.Components[i].IsActiveAndEnabled && (withControls || handler is not Control))
                    Safely.Call(() => isTaken = handler.OnKey(key));
            }
        }

        return isTaken;
    }

    /// <summary>Enter has nothing more to do on an answer that is given: it leads on. The space bar would take it back.</summary>
    private static bool IsTicked(Control control) => control.SceneObject.GetComponentBelow<Toggle>() is { IsChecked: true };

    /// <summary>Behind a dialog that has gone, the player is where he was.</summary>
    private Control? FindCovered()
    {
        covered.RemoveAll(control => control.Alive() is null);
        int last = covered.FindLastIndex(KeyReach.CanBeChosen);
        if (last < 0)
            return null;

        Control found = covered[last];
        covered.RemoveRange(last, covered.Count - last);
        return found;
    }

    private bool Take(Key key)
    {
        bool isWriting = EventSystem.Focus is not null;
        if (isWriting && key is not (Key.Enter or Key.Escape or Key.Tab or Key.Up or Key.Down))
            return false;

        if (!isWriting && Chosen is not null && Ask(Chosen.SceneObject, key))
        {
            page = null;
            return isByPlayer = true;
        }

        // The arrows lead on from something aside, whatever else there is for them to do.
        bool goesOn = key is Key.Left or Key.Right or Key.Up or Key.Down && Chosen?.Keys.HasFlag(ControlKeys.Aside) == true;
        if (!isWriting && !goesOn && Ask(Middle, key, withControls: Chosen is null))
        {
            LeaveAside();
            return true;
        }

        return key switch
        {
            Key.Escape => GoBack(),
            Key.Enter or Key.Space => GoOn(key),
            Key.Tab => GoAround(Input.IsKeyDown(Key.LeftShift) || Input.IsKeyDown(Key.RightShift) ? -1 : 1),
            Key.Left => Go(-Vector2.UnitX),
            Key.Right => Go(Vector2.UnitX),
            Key.Up => Go(Vector2.UnitY),
            Key.Down => Go(-Vector2.UnitY),
            Key.PageUp => Scroll(Vector2.UnitY * PageNotches),
            Key.PageDown => Scroll(-Vector2.UnitY * PageNotches),
            >= Key.Digit1 and <= Key.Digit9 => PressChoice(key),
            _ => false,
        };
    }

    /// <summary>Presses the way back; where something lies over it that takes taps, that leads back instead, as for a finger.</summary>
    private bool GoBack()
    {
        isInUse = true;
        page = null;
        if (KeyReach.Find(ControlKeys.WayBack) is { } back)
            return Press(back, Key.Escape);

        foreach (Control covered in Control.Shown.Where(control => control.Keys.HasFlag(ControlKeys.WayBack)))
        {
            SceneObject? hit = EventSystem.FindTarget(covered.Layout.ScreenRect.Center);
            if (EventSystem.FindHandler<IPointerDown>(hit)?.GetComponent<Button>() is { IsInteractable: true } cover)
                return Press(cover, Key.Escape);
        }

        return false;
    }

    private bool GoOn(Key key)
    {
        bool isCalm = Clock.RealTime - calmSince > Pause;
        isInUse = true;
        calmSince = Clock.RealTime;

        // A key that is held on was meant for what it has met.
        if (Input.GoOnCount == 0)
            return true;

        if (EventSystem.Focus is not null)
            return KeyReach.Find(ControlKeys.WayOn) is { } way && Press(way, key);

        // Only a key that turns the pages can have been meant for one more of them.
        isByPlayer |= !turners.Contains(key) && Clock.RealTime - page > Pause;
        if (Chosen is null)
        {
            Choose(KeyReach.First, isByPlayer: false);
            if (Chosen is null)
            {
                turners.Add(key);
                page = Clock.RealTime;
                return false;
            }

            isCalm = false;
        }

        if (key is Key.Enter && IsTicked(Chosen!) && KeyReach.Find(ControlKeys.WayOn) is { } wayOn)
            return Press(wayOn, key);

        if (Chosen!.Keys.HasFlag(ControlKeys.WayOn))
            return Press(Chosen, key);

        bool wasHeld = IsHeld;
        isByPlayer |= isCalm;
        if (Chosen is not IPointerClick)
            return !isByPlayer || GoFurther();

        if (!wasHeld || !isByPlayer)
            return true;

        page = null;
        return Press(Chosen, key);
    }

    /// <summary>
    /// What is set rather than pressed is left as it is: on to the next thing, or to what stands below. Who has set nothing yet may
    /// still be turning pages, and presses nothing at the end of the row by it.
    /// </summary>
    private bool GoFurther()
    {
        List<Control> choices = [.. KeyReach.Choices];
        Control? next = choices.ElementAtOrDefault(choices.IndexOf(Chosen!) + 1) ?? KeyArrows.FindBeside(Chosen!, -Vector2.UnitY) ?? Chosen;
        Choose(next, isByPlayer: page is null || next is not IPointerClick);
        return true;
    }

    /// <summary>The first arrow only shows where the player is.</summary>
    private bool Go(Vector2 direction)
    {
        isInUse = true;
        page = null;
        Control? from = EventSystem.Focus as Control ?? Chosen;
        Control? next = from is null ? KeyReach.Entry : KeyArrows.FindBeside(from, direction);
        if (from is not null && KeyArrows.FindTextBefore(next, from, direction) is { } text)
            return Scroll(text.SceneObject, direction);

        if (next is not null)
            Choose(next, isByPlayer: true);
        else if (IsAsideOfGround)
            Leave();
        else
            return Scroll(direction);

        return true;
    }

    /// <summary>Turns the wheel over what is chosen, or over the middle of the view. What could be chosen there is turned only once it is.</summary>
    private bool Scroll(Vector2 notches)
    {
        if (EventSystem.FindHandler<IScroll>(Chosen?.SceneObject) is { } own)
            return Scroll(own, notches);

        return EventSystem.FindHandler<IScroll>(Middle) is { } shown
            && (shown.GetComponent<Control>() is not { } control || !KeyReach.CanBeChosen(control))
            && Scroll(shown, notches);
    }

    private static bool Scroll(SceneObject list, Vector2 notches) =>
        EventSystem.Send<IScroll>(list, new PointerEvent(Drawing.Screen.Size / 2) { Wheel = notches });

    private bool GoAround(int step)
    {
        isInUse = true;
        List<Control> all = [.. KeyReach.All];
        if (all.Count == 0)
            return false;

        Control? from = EventSystem.Focus as Control ?? Chosen;
        Choose(from is null ? KeyReach.Entry : all[(all.IndexOf(from) + step + all.Count) % all.Count], isByPlayer: true);
        return true;
    }

    /// <summary>What is set rather than pressed would be set to where the finger comes down, so it is only chosen.</summary>
    private bool PressChoice(Key digit)
    {
        Control? choice = KeyReach.Choices.ElementAtOrDefault(digit - Key.Digit1);
        if (choice is null)
            return false;

        if (choice is IPointerClick)
        {
            LeaveAside();
            ShowInList(choice);

            // Elsewhere in that list the ring would be out of sight now.
            if (Chosen is not null && KeyReach.FindList(Chosen) is { } list && list == KeyReach.FindList(choice))
                Choose(choice, isByPlayer: true);

            return Press(choice, digit);
        }

        isInUse = true;
        Choose(choice, isByPlayer: true);
        return true;
    }

    /// <summary>Whoever has decided something by its digit goes on there: the next press is not meant for the menu.</summary>
    private void LeaveAside()
    {
        if (Chosen?.Keys.HasFlag(ControlKeys.Aside) == true)
            Choose(null, isByPlayer: false);
    }

    private void Choose(Control? control, bool isByPlayer)
    {
        this.isByPlayer = isByPlayer;
        if (isByPlayer)
            EventSystem.Focus = control as InputField;

        if (control is not null)
            ShowInList(control);

        if (control == Chosen)
            return;

        chosen = control;
        calmSince = Clock.RealTime;
    }

    private static void ShowInList(Control control) => KeyReach.FindList(control)?.Show(control.Layout, ListMargin);

    private void Leave()
    {
        isInUse = false;
        page = null;
        covered.Clear();
        Choose(null, isByPlayer: false);
    }

    private bool Press(Control control, Key key)
    {
        finger.Press(control, key);
        return true;
    }
}
