using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// Stands between the graphics library and the input method on Linux. The library tells of a key before the input method has answered; with
/// this it hears only of those that come back, and of each together with its text. While nobody writes it hears of all at once.
/// </summary>
internal static unsafe partial class X11InputMethod
{
    private const string X11 = "libX11.so.6";
    private const string OpenGL = "libGL.so.1";

    private const int KeyPress = 2;
    private const int KeyRelease = 3;

    /// <summary>In place of a key's number this brings the text that the input method has made.</summary>
    private const uint Text = 0;

    /// <summary>What the input method has been given and not brought back. Of a word that it composes it keeps all.</summary>
    private static readonly HashSet<(int Kind, uint Code, nint Time)> Away = [];

    /// <summary>The keys that went down while nobody wrote: until they are up they stay with the game, or it would take them for held.</summary>
    private static readonly HashSet<uint> Direct = [];

    private static nint window;
    private static bool hadFocus;
    private static bool isWriting;

    /// <summary>Takes its place whenever the player comes to the window, since the input method may have begun anew meanwhile.</summary>
    public static void Follow(bool isWriting)
    {
        X11InputMethod.isWriting = isWriting;
        bool hasFocus = Raylib.IsWindowFocused();
        if (hasFocus && !hadFocus)
            StandBetween();

        hadFocus = hasFocus;
    }

    private static void StandBetween()
    {
        try
        {
            // Only the graphics library's own connection to the display knows its input method.
            nint display = glXGetCurrentDisplay();
            if (display == 0 || !HasInputMethod(display))
                return;

            Direct.Clear();
            XSetErrorHandler(&GoOn);
            _XUnregisterFilter(display, window, &Ask, 0);
            _ = XGetInputFocus(display, out window, out _);
            _XRegisterFilterByType(display, window, KeyPress, KeyRelease, &Ask, 0);
        }
        catch (EntryPointNotFoundException lack)
        {
            Log.Warning($"The game may act on keys that are meant for the input method: {lack.Message}");
        }
    }

    /// <summary>Whether the player has one that runs. Without it the display puts accents on letters itself, and the game needs every key.</summary>
    private static bool HasInputMethod(nint display)
    {
        const string Choice = "@im=";
        return Environment.GetEnvironmentVariable("XMODIFIERS") is { } setting
            && setting.StartsWith(Choice, StringComparison.Ordinal)
            && XGetSelectionOwner(display, XInternAtom(display, "@server=" + setting[Choice.Length..], 0)) != 0;
    }

    /// <summary>Whether the input method keeps a key. The graphics library then passes over it, since it seems to be for no window.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Ask(nint display, nint ofWindow, KeyEvent* key, nint data)
    {
        (int Kind, uint Code, nint Time) copy = (key->Kind, key->Code, key->Time);
        bool isNew = copy.Code != Text && !Away.Remove(copy);
        if (isNew && copy.Kind == KeyPress && !isWriting)
            Direct.Add(copy.Code);

        if (isNew && (copy.Kind == KeyPress ? Direct.Contains(copy.Code) : Direct.Remove(copy.Code)))
            return 0;

        _XUnregisterFilter(display, window, &Ask, 0);
        int isKept = XFilterEvent(key, 0);
        _XRegisterFilterByType(display, window, KeyPress, KeyRelease, &Ask, 0);
        if (isKept != 0)
        {
            Away.Add(copy);
            key->Window = 0;
        }

        return isKept;
    }

    /// <summary>An input method that ends takes along the window to which the keys are sent. By itself the system would end the game for that.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GoOn(nint display, nint error) => 0;

    [LibraryImport(OpenGL)]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport(X11)]
    private static partial int XGetInputFocus(nint display, out nint window, out int whereto);

    [LibraryImport(X11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int isOnlyKnown);

    [LibraryImport(X11)]
    private static partial nint XGetSelectionOwner(nint display, nint selection);

    [LibraryImport(X11)]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    [LibraryImport(X11)]
    private static partial int XFilterEvent(KeyEvent* key, nint window);

    [LibraryImport(X11)]
    private static partial void _XRegisterFilterByType(
        nint display, nint window, int first, int last, delegate* unmanaged[Cdecl]<nint, nint, KeyEvent*, nint, int> filter, nint data);

    [LibraryImport(X11)]
    private static partial void _XUnregisterFilter(
        nint display, nint window, delegate* unmanaged[Cdecl]<nint, nint, KeyEvent*, nint, int> filter, nint data);

    [StructLayout(LayoutKind.Explicit)]
    private struct KeyEvent
    {
        [FieldOffset(0)]
        public int Kind;

        [FieldOffset(32)]
        public nint Window;

        [FieldOffset(56)]
        public nint Time;

        [FieldOffset(84)]
        public uint Code;
    }
}
