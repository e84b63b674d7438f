using System.Numerics;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Engine.UI.Events;
using Velmora.Engine.UI.Keys;

namespace Velmora.UI.Game;

/// <summary>
/// Stands behind the interface of an episode and clicks when the player taps the story: beside everything, or on something that
/// only scrolls. The space bar and Enter do the same.
/// </summary>
public sealed class TapEvent : Button, IScroll, IKeyHandler
{
    private readonly List<Graphic> hits = [];
    private Vector2 place;
    private bool isCancelled;

    /// <summary>Whoever tapped to begin the story reads on with the next tap.</summary>
    public TapEvent() => TakesEveryTap = true;

    /// <summary>What lies over the story without keeping taps from it.</summary>
    public List<SceneObject> IgnoreTouchObject { get; } = [];

    /// <summary>The player began to press on the story, and has not let go yet.</summary>
    public bool IsTapping { get; private set; }

    /// <summary>Setting it makes the tap in progress come to nothing.</summary>
    [Transient]
    public bool TouchCancel
    {
        get => isCancelled;
        set => isCancelled = value && IsTapping;
    }

    /// <summary>A tap counts wherever it ends, so the usual click is of no use.</summary>
    public override void OnPointerClick(PointerEvent pointer)
    {
    }

    /// <summary>The wheel scrolls the story's text from everywhere.</summary>
    public void OnScroll(PointerEvent pointer)
    {
        foreach (SceneObject scroller in IgnoreTouchObject.Where(scroller => scroller.IsActiveInTree))
            EventSystem.Send<IScroll>(scroller, pointer);
    }

    /// <summary>Down leads to older lines, and up back to the newest.</summary>
    public bool OnKey(Key key)
    {
        if (key is not (Key.Up or Key.Down))
            return false;

        OnScroll(new PointerEvent(Layout.ScreenRect.Center) { Wheel = key is Key.Up ? Vector2.UnitY : -Vector2.UnitY });
        return true;
    }

    protected override void OnFrame()
    {
        if (Input.WasButtonPressed(0))
        {
            place = Input.PointerPosition;
            IsTapping = IsStoryTapped();
            isCancelled = false;
        }
        else if (Input.WasButtonReleased(0) && IsTapping)
        {
            IsTapping = false;

            // A dialog may have come up under the finger.
            if (!isCancelled && IsInteractable && IsStoryTapped())
                Click.Raise();
        }
        else if (Input.WasGoOnPressed && !IsTapping)
        {
            place = Layout.ScreenRect.Center;
            if (IsInteractable && IsStoryTapped())
                Click.Raise();
        }
    }

    /// <summary>Whether nothing but what may be looked through lies in front of the story.</summary>
    private bool IsStoryTapped()
    {
        EventSystem.HitTest(place, hits);
        return hits.Find(hit => !IgnoreTouchObject.Contains(hit.SceneObject))?.SceneObject == SceneObject;
    }
}
