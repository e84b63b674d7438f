using System.Runtime.InteropServices;
using Raylib_cs;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// Gives the keys to the system's input method while the player writes, and only then. Japanese, for one, is typed by sound, and Enter takes
/// a spelling; in a story the same keys choose and lead on.
/// </summary>
internal static partial class InputMethod
{
    private static bool isWriting = true;

    /// <summary>Called once a frame, before its keys are read.</summary>
    public static void Follow(bool isWriting)
    {
        if (OperatingSystem.IsLinux())
            X11InputMethod.Follow(isWriting);
        else if (OperatingSystem.IsWindows() && isWriting != InputMethod.isWriting)
            SwitchWindows(isWriting);

        InputMethod.isWriting = isWriting;
    }

    private static unsafe void SwitchWindows(bool isOn)
    {
        const uint TheUsualOne = 0x10;
        _ = ImmAssociateContextEx((nint)Raylib.GetWindowHandle(), 0, isOn ? TheUsualOne : 0);
    }

    [LibraryImport("imm32")]
    private static partial int ImmAssociateContextEx(nint window, nint context, uint choice);
}
