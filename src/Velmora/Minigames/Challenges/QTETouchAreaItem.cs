using System.Numerics;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;

namespace Velmora.Minigames.Challenges;

/// <summary>
/// Hears presses on its object in the frame in which they come: of so many fingers at once, or of the mouse, which counts as
/// one. A press that began on something else, such as a dialog, is none.
/// </summary>
public sealed class QTETouchAreaItem : Component
{
    private readonly List<Graphic> hits = [];
    private bool isTouching;

    /// <summary>What makes a press.</summary>
    public enum TouchRule
    {
        /// <summary>Exactly so many fingers.</summary>
        Timing,

        /// <summary>So many fingers or more.</summary>
        Barrage,
    }

    public TouchRule QteType { get; set; }

    public int TouchTriggerCount { get; set; } = 2;

    /// <summary>Called once for each press.</summary>
    public Action? OnTouch { get; set; }

    /// <summary>Where the first finger is, in view pixels.</summary>
    public Vector2 TouchPosition { get; private set; }

    protected override void OnFrame()
    {
        int touches = CountTouches();
        bool isPressed = QteType is TouchRule.Timing ? touches == TouchTriggerCount : touches >= TouchTriggerCount;
        bool isNew = isPressed && !isTouching;
        isTouching = isPressed;
        if (!isPressed)
            return;

        TouchPosition = Input.PointerPosition;
        if (isNew && IsHit())
            OnTouch?.Invoke();
    }

    private static int CountTouches()
    {
        int fingers = Input.Touches.Count(touch => touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled));
        return fingers == 0 && Input.IsButtonDown(0) ? 1 : fingers;
    }

    private bool IsHit()
    {
        EventSystem.HitTest(TouchPosition, hits);
        return hits.Count > 0 && hits[0].SceneObject == SceneObject;
    }
}
