using System.Runtime.InteropServices;

namespace Velmora.WindowTests;

/// <summary>Presses keys of the display, as a hand does. Only displays of Linux can do this.</summary>
internal sealed partial class Keyboard : IDisposable
{
    /// <summary>The system's number for the key; that of a letter is its character.</summary>
    public const int Control = 0xFFE3;

    private const string X11 = "libX11.so.6";
    private const string XTest = "libXtst.so.6";

    private readonly nint display = XOpenDisplay(0);

    public void Press(int key, bool isDown)
    {
        XTestFakeKeyEvent(display, XKeysymToKeycode(display, (nuint)key), isDown ? 1 : 0, 0);
        XSync(display, 0);
    }

    public void Dispose() => XCloseDisplay(display);

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial void XCloseDisplay(nint display);

    [LibraryImport(X11)]
    private static partial byte XKeysymToKeycode(nint display, nuint key);

    [LibraryImport(X11)]
    private static partial void XSync(nint display, int discardsEvents);

    [LibraryImport(XTest)]
    private static partial void XTestFakeKeyEvent(nint display, uint key, int isDown, nuint delay);
}
