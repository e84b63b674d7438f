using System.Runtime.InteropServices;

namespace Velmora.Engine.Platform;

/// <summary>Where libraries and the graphics driver take their memory from.</summary>
internal static unsafe class NativeHeap
{
    private const int MapThreshold = -3;
    private const int LargeBlock = 512 * 1024;

    /// <summary>
    /// Has each large block go back to the system as soon as it is free. The C library of most Linux systems stops that by itself
    /// once such blocks, like those of pictures, come and go; then holes stay between them that count as the game's memory.
    /// </summary>
    public static void ReturnLargeBlocks()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "mallopt", out nint mallopt))
            _ = ((delegate* unmanaged<int, int, int>)mallopt)(MapThreshold, LargeBlock);
    }
}
