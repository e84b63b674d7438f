using System.Numerics;

namespace Velmora.WindowTests.UI;

/// <summary>Quick hands at slow frames.</summary>
public sealed class ClickTests : WindowTest
{
    [Fact]
    public void Every_click_between_two_frames_counts()
    {
        // Elsewhere the graphics library looks once a frame.
        if (!OperatingSystem.IsLinux())
            return;

        using var mouse = new Mouse("Velmora test");
        mouse.MoveTo(new Vector2(150, 200));
        Step(3);
        for (int i = 0; i < 3; i++)
        {
            mouse.Press(true);
            mouse.Press(false);
        }

        int counted = 0;
        for (int frame = 0; frame < 5; frame++)
        {
            Step();
            counted += Input.PressCount;
        }

        Assert.Equal(3, counted);
    }
}
