using System.Numerics;
using System.Runtime.InteropServices;

namespace Velmora.Engine.Drawing;

/// <summary>
/// The pixels of a picture on their way to the graphics card, and behind them smaller levels of it, each half as large as the one
/// before. The room goes back to the system at once, not some time later.
/// </summary>
internal sealed unsafe class PixelMemory(int width, int height, int levelCount = 1) : IDisposable
{
    private readonly int count = CountPixels(width, height, levelCount);

    private uint* start = (uint*)NativeMemory.AllocZeroed((nuint)CountPixels(width, height, levelCount), sizeof(uint));

    ~PixelMemory() => Free();

    public int LevelCount => levelCount;

    /// <summary>The picture at its full size.</summary>
    public Span<uint> Pixels => new(start, width * height);

    /// <summary>Room for a picture and all its smaller levels, down to a single pixel.</summary>
    public static PixelMemory ForAllLevels(int width, int height) =>
        new(width, height, BitOperations.Log2((uint)Math.Max(width, height)) + 1);

    /// <summary>The pixels of a level, and of the smaller ones behind it.</summary>
    public Span<uint> From(int level)
    {
        int first = CountPixels(width, height, level);
        return new Span<uint>(start + first, count - first);
    }

    /// <summary>Fills the smaller levels from the full size.</summary>
    public void MakeLevels()
    {
        (int largerWidth, int largerHeight) = (width, height);
        for (int level = 1; level < levelCount; level++)
        {
            (int levelWidth, int levelHeight) = (Math.Max(1, width >> level), Math.Max(1, height >> level));
            Shrink(From(level - 1), largerWidth, largerHeight, From(level), levelWidth, levelHeight);
            (largerWidth, largerHeight) = (levelWidth, levelHeight);
        }
    }

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private static int CountPixels(int width, int height, int levelCount)
    {
        int pixels = 0;
        for (int level = 0; level < levelCount; level++)
            pixels += Math.Max(1, width >> level) * Math.Max(1, height >> level);

        return pixels;
    }

    /// <summary>Each pixel becomes the mean of the four around its middle; where a side is odd, the nearer ones count more.</summary>
    private static void Shrink(ReadOnlySpan<uint> source, int width, int height, Span<uint> target, int newWidth, int newHeight)
    {
        var columns = new (int Before, uint Part)[newWidth];
        for (int x = 0; x < newWidth; x++)
            columns[x] = FindPlace(x, width, newWidth);

        for (int y = 0; y < newHeight; y++)
        {
            (int row, uint upperPart) = FindPlace(y, height, newHeight);
            ReadOnlySpan<uint> lower = source.Slice(row * width, width);
            ReadOnlySpan<uint> upper = source.Slice(Math.Min(row + 1, height - 1) * width, width);
            for (int x = 0; x < newWidth; x++)
            {
                (int left, uint rightPart) = columns[x];
                int right = Math.Min(left + 1, width - 1);
                target[(y * newWidth) + x] = Blend(
                    Blend(lower[left], lower[right], rightPart), Blend(upper[left], upper[right], rightPart), upperPart);
            }
        }
    }

    /// <summary>The last pixel before the middle of a smaller one, and how much the next pixel counts, of 256.</summary>
    private static (int Before, uint Part) FindPlace(int index, int length, int newLength)
    {
        int place = (int)(((2L * index) + 1) * length * 128 / newLength) - 128;
        return (place >> 8, (uint)place & 255);
    }

    /// <summary>Two channels in one go.</summary>
    private static uint Blend(uint a, uint b, uint part)
    {
        const uint Channels = 0xFF00FF;
        const uint Half = 0x800080;
        uint even = ((a & Channels) * (256 - part)) + ((b & Channels) * part) + Half;
        uint odd = (((a >> 8) & Channels) * (256 - part)) + (((b >> 8) & Channels) * part) + Half;
        return ((even >> 8) & Channels) | (odd & ~Channels);
    }

    private void Free()
    {
        NativeMemory.Free(start);
        start = null;
    }
}
