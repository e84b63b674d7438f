using System.Runtime.InteropServices;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>Finds out whether a window can be opened; the library itself ends the process when it cannot.</summary>
internal static partial class DisplayCheck
{
    private const string X11 = "libX11.so.6";
    private const string OpenGL = "libGL.so.1";

    /// <summary>Stays open, since a virtual display starts anew, and refuses others meanwhile, when its last client leaves.</summary>
    private static nint display;

    /// <summary>What is missing, for people to read; none when all is well.</summary>
    public static string? FindProblem()
    {
        if (!OperatingSystem.IsLinux() || display != 0)
            return null;

        foreach (string library in (string[])[X11, OpenGL])
        {
            if (!NativeLibrary.TryLoad(library, out _))
                return $"The system lacks {library}.";
        }

        display = XOpenDisplay(null);
        return display == 0 ? "There is no display; on a machine without one, start this with xvfb-run." : null;
    }

    [LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
}
