using System.Numerics;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;

namespace Velmora.Minigames.Challenges;

/// <summary>
/// Hears presses on its object in the frame in which they come: of so many fingers at once, or of the mouse, which counts as
/// one, or of the space bar. A press that began on something else, such as a dialog, is none. Where frames are slow, several come at once.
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
        int presses = CountPresses() + Input.GoOnCount;
        if (presses == 0)
            return;

        TouchPosition = Input.GoOnCount > 0 ? Layout.ScreenRect.Center : Input.PointerPosition;
        if (!IsHit())
            return;

        for (int i = 0; i < presses; i++)
            OnTouch?.Invoke();
    }

    private int CountPresses()
    {
        int fingers = Input.Touches.Count(touch => touch.Phase is not (TouchPhase.Ended or TouchPhase.Cancelled));
        if (fingers == 0)
        {
            isTouching = false;
            return TouchTriggerCount == 1 ? Input.PressCount : 0;
        }

        bool wasTouching = isTouching;
        isTouching = QteType is TouchRule.Timing ? fingers == TouchTriggerCount : fingers >= TouchTriggerCount;
        return isTouching && !wasTouching ? 1 : 0;
    }

    private bool IsHit()
    {
        EventSystem.HitTest(TouchPosition, hits);
        return hits.Count > 0 && hits[0].SceneObject == SceneObject;
    }
}
