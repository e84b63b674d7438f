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
}
