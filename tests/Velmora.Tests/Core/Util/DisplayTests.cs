/*
 * Checks the helpers that pick an aspect mode, turn colours into text and back, and run a value
 * along a line over time. The window size and the clock come from the engine's test base, so a
 * test sets the size or steps the time before it asks for a result.
 */
using Velmora.Core.Util.Display;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tests;
using static Velmora.Core.Util.Display.AspectModeTable;

namespace Velmora.Tests.Core.Util;

public sealed class DisplayTests : EngineTest
{
    /// <summary>
    /// Width over height decides: 1125 / 2436 is about 0.462, next to 9 / 19.5. A square is nearest
    /// to 3 / 4, and a width of zero still gives a mode.
    /// </summary>
    [Theory]
    [InlineData(1080, 1920, AspectMode.NineToSixteen)]
    [InlineData(1125, 2436, AspectMode.NineToNineteenPointFive)]
    [InlineData(1536, 2048, AspectMode.FourToThree)]
    [InlineData(640, 960, AspectMode.TwoToThree)]
    [InlineData(500, 500, AspectMode.FourToThree)]
    [InlineData(0, 500, AspectMode.TwoToThree)]
    public void The_nearest_shape_is_the_screens(int width, int height, AspectMode mode)
    {
        Backend.WindowSize = (width, height);
        Assert.Equal(mode, GetAspectMode());
    }

    [Fact]
    public void Colours_read_and_write_as_text()
    {
        Assert.Equal("#ff7f00ff", NamedColorTable.ToHex(new Color(1, 0.5f, 0)));
        // The number carries alpha in its top byte, the text at its end. The next colour has
        // nothing in its top byte and comes out opaque.
        Assert.Equal("#ff000080", NamedColorTable.ToHex(0x80FF0000u));
        Assert.Equal("#00ff00ff", NamedColorTable.ToHex(0x00FF00));
        Assert.Equal(new Color(1, 128 / 255f, 0, 128 / 255f), HexUtility.FromHex("0xFF800080"));
        Assert.Equal("FF8000", HexUtility.ToHex(HexUtility.FromHex("#FF8000")));
        Assert.ThrowsAny<SystemException>(() => HexUtility.FromHex("#FF80"));
    }

    [Fact]
    public void A_linear_value_ends_exactly()
    {
        var value = new LinearValue();
        // From 0 to 10 in one second: each quarter adds 2.5, and the fifth step stays at 10
        // instead of passing it.
        value.Init(1, 0, 10);

        var seen = new List<float>();
        for (int i = 0; i < 5; i++)
        {
            Step(0.25f);
            value.Update();
            seen.Add(value.Value);
        }

        Assert.Equal([2.5f, 5, 7.5f, 10, 10], seen);
        Assert.True(value.IsEnd);
    }
}
