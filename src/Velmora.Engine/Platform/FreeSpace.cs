using System.Runtime.InteropServices;

namespace Velmora.Engine.Platform;

/// <summary>How much more a folder can hold.</summary>
public static unsafe partial class FreeSpace
{
    /// <summary>Bytes that this user can still write there. Where the system doesn't know, nothing is held back.</summary>
    public static long Of(string folder)
    {
        // Elsewhere every folder counts as a drive. On Windows only letters do, and a folder in the network has none.
        if (!OperatingSystem.IsWindows())
            return new DriveInfo(folder).AvailableFreeSpace;

        long free;
        return GetDiskFreeSpaceExW(folder + Path.DirectorySeparatorChar, &free, null, null) == 0 ? long.MaxValue : free;
    }

    [LibraryImport("kernel32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int GetDiskFreeSpaceExW(string folder, long* free, long* size, long* freeForAll);
}
