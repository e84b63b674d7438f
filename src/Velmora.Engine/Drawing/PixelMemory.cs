using System.Runtime.InteropServices;

namespace Velmora.Engine.Drawing;

/// <summary>Room for the pixels of a picture on their way to the graphics card. It goes back to the system at once, not some time later.</summary>
internal sealed unsafe class PixelMemory(int count) : IDisposable
{
    private uint* start = (uint*)NativeMemory.AllocZeroed((nuint)count, sizeof(uint));

    ~PixelMemory() => Free();

    public Span<uint> Pixels => new(start, count);

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private void Free()
    {
        NativeMemory.Free(start);
        start = null;
    }
}
