using System.Numerics;
using Velmora.Engine.UI.Controls;

namespace Velmora.Engine.UI.Events;

/// <summary>
/// Keeps a finger that taps on in one place from pressing what has just come up there, or what lay behind the control that it tapped
/// away: nobody has read that yet. It takes a press once the finger has rested.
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
    private Control? pressed;

    /// <summary>Whether a control came up under the finger and has not been there long enough to be meant.</summary>
    public bool IsSurprisedBy(Control control) =>
        Clock.RealTime < lastTouch + Pause
        && Clock.RealTime < Math.Max(lastTouch, control.ShownSince) + Rest
        && (control.ShownSince > lastPress || pressed is { IsActiveAndEnabled: false })
        && control.Layout.ScreenRect.Contains(place);

    /// <summary>The finger comes down on a control, or beside all of them. What does not take the press is as new as before.</summary>
    public void Press(Control? control, Vector2 position)
    {
        if (control?.IsInteractable != false)
        {
            pressed = control;
            lastPress = Clock.RealTime;
        }

        place = position;
    }

    /// <summary>The finger lies on the screen in this frame, or leaves it.</summary>
    public void Touch() => lastTouch = Clock.RealTime;
}
