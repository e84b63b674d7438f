using System.Numerics;
using Velmora.Engine.Objects;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.UI.Events;

/// <summary>
/// Keeps a finger that taps on in one place from pressing what has just come up there, or what lay behind something that it
/// tapped and that has gone since, such as a busy sign: nobody has read that yet. It takes a press once the finger has rested.
/// </summary>
internal sealed class TappingFinger
{
    /// <summary>Seconds in which somebody sees what has come up.</summary>
    private const double Rest = 0.5;

    /// <summary>Who has not tapped for so many seconds is no longer about to tap once more.</summary>
    private const double Pause = 1;

    private Vector2 place;
    private double lastTouch = double.NegativeInfinity;
    private double lastPress = double.NegativeInfinity;
    private SceneObject? pressed;
    private double pressedSeen = double.NegativeInfinity;

    private bool IsPressedGone => pressed is { IsActiveInTree: false };

    /// <summary>Whether a control came up under the finger and has not been there long enough to be meant.</summary>
    public bool IsSurprisedBy(Control control)
    {
        double seenSince = IsPressedGone ? Math.Max(pressedSeen, control.ShownSince) : control.ShownSince;
        return Clock.RealTime < lastTouch + Pause
            && Clock.RealTime < Math.Max(lastTouch, seenSince) + Rest
            && (control.ShownSince > lastPress || IsPressedGone)
            && control.Layout.ScreenRect.Contains(place);
    }

    /// <summary>The finger comes down on a control or, where none hears it, on what lies there. A control that does not take the press is as new as before.</summary>
    public void Press(SceneObject? target, Vector2 position)
    {
        Control? control = target?.GetComponent<Control>();
        if (control?.IsInteractable != false)
        {
            pressed = target;

            // A tap beside everything may have missed what is just moving in.
            lastPress = Clock.RealTime - (control is null ? Rest : 0);
        }

        place = position;
    }

    /// <summary>Looks once in each frame whether the finger lies on the screen, or leaves it.</summary>
    public void Step(bool isTouching)
    {
        if (isTouching)
            lastTouch = Clock.RealTime;

        if (!IsPressedGone)
            pressedSeen = Clock.RealTime;
    }
}
