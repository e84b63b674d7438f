/*
 * Checks that input which begins and ends between two frames is not lost. Presses go to the window
 * without a Step between them, and the following frames are then searched for their effect.
 */
using System.Numerics;

namespace Velmora.WindowTests.UI;

/// <summary>Quick hands at slow frames.</summary>
public sealed class ClickTests : WindowTest
{
    private const string OnlyThere = "Only there a test can press a button or key itself.";

    [FactOn("Linux", OnlyThere)]
    public void Every_click_between_two_frames_counts()
    {
        Mouse.MoveTo(new Vector2(150, 200));
        Step(3);
        for (int i = 0; i < 3; i++)
        {
            Mouse.Press(true);
            Mouse.Press(false);
        }

        // The sum leaves open whether the clicks arrive in one frame or are spread over several.
        int counted = 0;
        for (int frame = 0; frame < 5; frame++)
        {
            Step();
            counted += Input.PressCount;
        }

        Assert.Equal(3, counted);
    }

    [FactOn("Linux", OnlyThere)]
    public void A_shortcut_between_two_frames_counts()
    {
        // Without a window manager keys go to where the pointer is.
        using var keyboard = new Keyboard();
        Mouse.MoveTo(new Vector2(150, 200));
        Step(3);
        keyboard.Press(Keyboard.Control, true);
        Step(3);
        keyboard.Press('v', true);
        keyboard.Press('v', false);
        keyboard.Press(Keyboard.Control, false);

        bool isHeard = false;
        for (int frame = 0; frame < 5; frame++)
        {
            Step();
            // Both must hold in the same frame, although Control has been released by the time
            // this frame reads its input.
            isHeard |= Input.WasKeyPressed(Key.V) && Input.IsKeyDown(Key.LeftControl);
        }

        Assert.True(isHeard);
        Assert.False(Input.IsKeyDown(Key.LeftControl));
    }
}
