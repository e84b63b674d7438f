using System.Runtime.InteropServices;

namespace Velmora.Engine.Drawing;

/// <summary>Room for the pixels of a picture on their way to the graphics card. It goes back to the system at once, not some time later.</summary>
internal sealed unsafe class PixelMemory(int count) : IDisposable
{
    /// <summary>Of so many pixels each way, a thin copy has one.</summary>
    public const int ThinStep = 4;

    private uint* start = (uint*)NativeMemory.AllocZeroed((nuint)count, sizeof(uint));
    private PixelMemory? thin;

    ~PixelMemory() => Free();

    public Span<uint> Pixels => new(start, count);

    /// <summary>The same picture at half its size, in other memory.</summary>
    public PixelMemory Halve(int width)
    {
        int half = width / 2;
        var halved = new PixelMemory(count / 4);
        Parallel.For(0, count / 4 / half, row =>
        {
            ReadOnlySpan<uint> lower = Pixels.Slice(row * 2 * width, width);
            ReadOnlySpan<uint> upper = Pixels.Slice(((row * 2) + 1) * width, width);
            Span<uint> target = halved.Pixels.Slice(row * half, half);
            for (int i = 0; i < half; i++)
                target[i] = Average(lower[2 * i], lower[(2 * i) + 1], upper[2 * i], upper[(2 * i) + 1]);
        });
        return halved;
    }

    /// <summary>A rough and small copy, which goes with the picture. It is made once: whoever reads a picture ahead can do that too.</summary>
    public PixelMemory Thin(int width) => thin ??= MakeThin(width);

    public void Dispose()
    {
        thin?.Dispose();
        Free();
        GC.SuppressFinalize(this);
    }

    private PixelMemory MakeThin(int width)
    {
        (int thinWidth, int thinHeight) = (width / ThinStep, count / width / ThinStep);
        var made = new PixelMemory(thinWidth * thinHeight);
        for (int y = 0; y < thinHeight; y++)
        {
            ReadOnlySpan<uint> row = Pixels.Slice(y * ThinStep * width, width);
            ReadOnlySpan<uint> next = Pixels.Slice(((y * ThinStep) + (ThinStep / 2)) * width, width);
            Span<uint> target = made.Pixels.Slice(y * thinWidth, thinWidth);
            for (int x = 0; x < thinWidth; x++)
                target[x] = Average(row[x * ThinStep], row[(x * ThinStep) + (ThinStep / 2)], next[x * ThinStep], next[(x * ThinStep) + (ThinStep / 2)]);
        }

        return made;
    }

    /// <summary>Two channels in one go.</summary>
    private static uint Average(uint a, uint b, uint c, uint d)
    {
        const uint Channels = 0xFF00FF;
        const uint Half = 0x20002;
        uint even = (a & Channels) + (b & Channels) + (c & Channels) + (d & Channels) + Half;
        uint odd = ((a >> 8) & Channels) + ((b >> 8) & Channels) + ((c >> 8) & Channels) + ((d >> 8) & Channels) + Half;
        return ((even >> 2) & Channels) | (((odd >> 2) & Channels) << 8);
    }

    private void Free()
    {
        NativeMemory.Free(start);
        start = null;
    }
}
