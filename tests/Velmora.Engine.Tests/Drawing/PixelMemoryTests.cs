using Velmora.Engine.Drawing;

namespace Velmora.Engine.Tests.Drawing;

public sealed class PixelMemoryTests
{
    [Fact]
    public void Smaller_levels_keep_the_colour_of_the_whole_down_to_a_single_pixel()
    {
        using PixelMemory picture = PixelMemory.ForAllLevels(5, 3);
        for (int i = 0; i < picture.Pixels.Length; i++)
            picture.Pixels[i] = (i % 5) < 2 ? 0xFF0000FF : (i % 5) == 2 ? 0xFF800080 : 0xFFFF0000;

        picture.MakeLevels();

        Assert.Equal(3, picture.LevelCount);
        Assert.Equal([0xFF0000FF, 0xFFFF0000], picture.From(1)[..2].ToArray(), IsNear);
        Assert.Equal([0xFF800080], picture.From(2).ToArray(), IsNear);
    }

    /// <summary>Each channel may be rounded up or down.</summary>
    private static bool IsNear(uint expected, uint actual) =>
        BitConverter.GetBytes(expected).Zip(BitConverter.GetBytes(actual)).All(pair => Math.Abs(pair.First - pair.Second) <= 1);
}
