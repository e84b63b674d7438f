using System.Numerics;

namespace Velmora.WindowTests.UI;

/// <summary>Quick hands at slow frames.</summary>
public sealed class ClickTests : WindowTest
{
    [FactOn("Linux", "Only there a test can press the button itself.")]
    public void Every_click_between_two_frames_counts()
    {
        Mouse.MoveTo(new Vector2(150, 200));
        Step(3);
        for (int i = 0; i < 3; i++)
        {
            Mouse.Press(true);
            Mouse.Press(false);
        }

        int counted = 0;
        for (int frame = 0; frame < 5; frame++)
        {
            Step();
            counted += Input.PressCount;
        }

        Assert.Equal(3, counted);
    }

    [Fact]
    public void A_shortcut_between_two_frames_counts()
    {
        if (!OperatingSystem.IsLinux())
            return;

        // Without a window manager keys go to where the pointer is.
        using var mouse = new Mouse("Velmora test");
        using var keyboard = new Keyboard();
        mouse.MoveTo(new Vector2(150, 200));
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
            isHeard |= Input.WasKeyPressed(Key.V) && Input.IsKeyDown(Key.LeftControl);
        }

        Assert.True(isHeard);
        Assert.False(Input.IsKeyDown(Key.LeftControl));
    }
}
