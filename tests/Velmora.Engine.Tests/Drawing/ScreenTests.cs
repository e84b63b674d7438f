using Velmora.Engine.Drawing;

namespace Velmora.Engine.Tests.Drawing;

public sealed class ScreenTests : EngineTest
{
    [Theory]
    [InlineData(828, 1472, false, 0, 0, 828, 1472)]
    [InlineData(1920, 1080, false, 555, 0, 810, 1080)]
    [InlineData(900, 2000, false, 0, 25, 900, 1950)]
    [InlineData(1920, 1080, true, 0, 0, 1920, 1080)]
    [InlineData(900, 1200, true, 0, 262, 900, 675)]
    public void The_view_keeps_a_playable_shape_in_the_middle_of_the_window(
        int width, int height, bool isLying, int left, int bottom, int viewWidth, int viewHeight)
    {
        Backend.WindowSize = (width, height);
        Screen.IsLying = isLying;

        Assert.Equal(new PixelArea(left, bottom, left + viewWidth, bottom + viewHeight), Screen.Area);
    }
}
