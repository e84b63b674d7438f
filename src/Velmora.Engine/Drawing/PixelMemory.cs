using System.Runtime.InteropServices;

namespace Velmora.Engine.Drawing;

/// <summary>Room for the pixels of a picture on their way to the graphics card. It goes back to the system at once, not some time later.</summary>
internal sealed unsafe class PixelMemory(int count) : IDisposable
{
    private uint* start = (uint*)NativeMemory.AllocZeroed((nuint)count, sizeof(uint));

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

    /// <summary>A rough and small copy, made of every so many pixels each way.</summary>
    public PixelMemory Thin(int width, int step)
    {
        (int thinWidth, int thinHeight) = (width / step, count / width / step);
        var thin = new PixelMemory(thinWidth * thinHeight);
        for (int y = 0; y < thinHeight; y++)
        {
            ReadOnlySpan<uint> row = Pixels.Slice(y * step * width, width);
            ReadOnlySpan<uint> next = Pixels.Slice(((y * step) + (step / 2)) * width, width);
            Span<uint> target = thin.Pixels.Slice(y * thinWidth, thinWidth);
            for (int x = 0; x < thinWidth; x++)
                target[x] = Average(row[x * step], row[(x * step) + (step / 2)], next[x * step], next[(x * step) + (step / 2)]);
        }

        return thin;
    }

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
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
