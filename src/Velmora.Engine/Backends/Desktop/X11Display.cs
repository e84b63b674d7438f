using System.Runtime.InteropServices;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// What the graphics library does not tell on Linux: whether a window can be opened, since it ends the process when not,
/// clicks so quick that the button is up again before it looks, when windows move that may have covered the game's, and what is
/// written on the keys.
/// </summary>
internal static unsafe partial class X11Display
{
    private const string X11 = "libX11.so.6";
    private const string XInput = "libXi.so.6";
    private const string OpenGL = "libGL.so.1";

    private const int RawButtonPress = 15;
    private const int LeftButton = 1;
    private const int FirstOfWindows = 16;
    private const int LastOfWindows = 26;

    /// <summary>Stays open, since a virtual display starts anew, and refuses others meanwhile, when its last client leaves.</summary>
    private static nint display;
    private static bool hearsClicks;
    private static int presses;
    private static bool haveWindowsMoved;

    /// <summary>Says why no window can be opened, if so.</summary>
    public static string? FindProblem()
    {
        if (!OperatingSystem.IsLinux() || display != 0)
            return null;

        foreach (string library in (string[])[X11, OpenGL])
        {
            if (!NativeLibrary.TryLoad(library, out _))
                return $"The system lacks {library}.";
        }

        display = XOpenDisplay(0);
        if (display == 0)
            return "There is no display; on a machine without one, start this with xvfb-run.";

        const int WindowsOfDisplay = 1 << 19;
        XSelectInput(display, XDefaultRootWindow(display), WindowsOfDisplay);
        if (NativeLibrary.TryLoad(XInput, out _))
            AskForClicks();

        return null;
    }

    /// <summary>How often the left button went down, anywhere on the display, since the last call; nothing where that is not told.</summary>
    public static int? TakePresses()
    {
        ReadEvents();
        int count = presses;
        presses = 0;
        return hearsClicks ? count : null;
    }

    /// <summary>True when a window, anywhere on the display, came, went or moved since the last call.</summary>
    public static bool TakeMove()
    {
        ReadEvents();
        bool haveMoved = haveWindowsMoved;
        haveWindowsMoved = false;
        return haveMoved;
    }

    /// <summary>The character that a key writes, or the system's number for it where it is none of ASCII; 0 for a key that writes none.</summary>
    public static uint ReadKey(int place)
    {
        const uint UsualKeyboard = 0x100;
        const uint AllLetters = 7;
        const int FirstKey = 8;
        const int LongestState = 32;
        const int LayoutInModifiers = 13;
        nint map = display == 0 ? 0 : XkbGetMap(display, AllLetters, UsualKeyboard);
        if (map == 0)
            return 0;

        // The first byte says which of the player's layouts is in use.
        byte* state = stackalloc byte[LongestState];
        _ = XkbGetState(display, UsualKeyboard, state);
        _ = XkbTranslateKeyCode(map, (byte)(place + FirstKey), (uint)state[0] << LayoutInModifiers, out _, out nuint written);
        XkbFreeKeyboard(map, 0, 1);
        return (uint)written;
    }

    private static void ReadEvents()
    {
        while (display != 0 && XPending(display) > 0)
        {
            LibraryEvent next;
            XNextEvent(display, &next);
            haveWindowsMoved |= next.General is >= FirstOfWindows and <= LastOfWindows;
            if (next.Kind != RawButtonPress || XGetEventData(display, &next) == 0)
                continue;

            if (next.Data->Button == LeftButton)
                presses++;

            XFreeEventData(display, &next);
        }
    }

    private static void AskForClicks()
    {
        const int AllPointers = 1;
        int mask = 1 << RawButtonPress;
        (int major, int minor) = (2, 2);
        if (XIQueryVersion(display, ref major, ref minor) != 0)
            return;

        var wish = new EventWish { Device = AllPointers, Length = sizeof(int), Mask = &mask };
        hearsClicks = XISelectEvents(display, XDefaultRootWindow(display), &wish, 1) == 0;
    }

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(X11)]
    private static partial int XSelectInput(nint display, nint window, nint events);

    [LibraryImport(X11)]
    private static partial int XPending(nint display);

    [LibraryImport(X11)]
    private static partial int XNextEvent(nint display, LibraryEvent* next);

    [LibraryImport(X11)]
    private static partial int XGetEventData(nint display, LibraryEvent* cookie);

    [LibraryImport(X11)]
    private static partial void XFreeEventData(nint display, LibraryEvent* cookie);

    [LibraryImport(X11)]
    private static partial nint XkbGetMap(nint display, uint parts, uint keyboard);

    [LibraryImport(X11)]
    private static partial int XkbGetState(nint display, uint keyboard, byte* state);

    [LibraryImport(X11)]
    private static partial int XkbTranslateKeyCode(nint map, byte key, uint modifiers, out uint usedModifiers, out nuint written);

    [LibraryImport(X11)]
    private static partial void XkbFreeKeyboard(nint map, uint parts, int isAll);

    [LibraryImport(XInput)]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport(XInput)]
    private static partial int XISelectEvents(nint display, nint window, EventWish* wishes, int count);

    private struct EventWish
    {
        public int Device;
        public int Length;
        public int* Mask;
    }

    [StructLayout(LayoutKind.Explicit, Size = 24 * sizeof(long))]
    private struct LibraryEvent
    {
        [FieldOffset(0)]
        public int General;

        /// <summary>What an extension says, in an event of its own.</summary>
        [FieldOffset(36)]
        public int Kind;

        [FieldOffset(48)]
        public ButtonData* Data;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct ButtonData
    {
        [FieldOffset(56)]
        public int Button;
    }
}
