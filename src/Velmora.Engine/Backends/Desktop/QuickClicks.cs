using System.Runtime.InteropServices;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// Clicks on Windows and macOS that are over before the graphics library looks, such as the tap on a touchpad. On Linux
/// <see cref="X11Display"/> hears them.
/// </summary>
internal static partial class QuickClicks
{
    private const string CoreGraphics = "/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics";

    /// <summary>All presses that macOS had counted at the last call.</summary>
    private static uint? counted;

    /// <summary>How often the left button went down since the last call, anywhere on the screen. Windows tells of one at most.</summary>
    public static int Take() =>
        OperatingSystem.IsWindows() ? AskWindows()
        : OperatingSystem.IsMacOS() ? AskMacOS()
        : 0;

    private static int AskWindows()
    {
        const int LeftButton = 1;
        const int RightButton = 2;
        const int AreButtonsSwapped = 23;
        const int WasPressed = 1;

        // It knows the buttons by where they are, not by what they mean to a left-handed player.
        return GetAsyncKeyState(GetSystemMetrics(AreButtonsSwapped) == 0 ? LeftButton : RightButton) & WasPressed;
    }

    private static int AskMacOS()
    {
        const int WholeSession = 0;
        const uint LeftButtonDown = 1;
        uint before = counted ?? CGEventSourceCounterForEventType(WholeSession, LeftButtonDown);
        counted = CGEventSourceCounterForEventType(WholeSession, LeftButtonDown);
        return (int)(counted.Value - before);
    }

    [LibraryImport("user32")]
    private static partial short GetAsyncKeyState(int button);

    [LibraryImport("user32")]
    private static partial int GetSystemMetrics(int index);

    [LibraryImport(CoreGraphics)]
    private static partial uint CGEventSourceCounterForEventType(int source, uint kind);
}
