using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Drawing;

namespace Velmora.WindowTests;

/// <summary>Moves the pointer of the display and presses its button, as a hand does. Only displays of Linux can do this.</summary>
internal sealed partial class DisplayMouse : IMouse, IDisposable
{
    private const string X11 = "libX11.so.6";
    private const string XTest = "libXtst.so.6";
    private const int LeftButton = 1;

    private readonly nint display = XOpenDisplay(0);
    private readonly nint window;

    /// <param name="title">The title of the window that the points belong to.</param>
    public DisplayMouse(string title) => window = Find(XDefaultRootWindow(display), title);

    public void MoveTo(Vector2 point)
    {
        XTranslateCoordinates(display, window, XDefaultRootWindow(display), (int)point.X, (int)(Screen.Height - point.Y), out int x, out int y, out _);
        XTestFakeMotionEvent(display, -1, x, y, 0);
        XSync(display, 0);
    }

    public void Press(bool isDown)
    {
        XTestFakeButtonEvent(display, LeftButton, isDown ? 1 : 0, 0);
        XSync(display, 0);
    }

    public void Dispose() => XCloseDisplay(display);

    private nint Find(nint parent, string title)
    {
        if (XFetchName(display, parent, out nint name) != 0)
        {
            string found = Marshal.PtrToStringUTF8(name)!;
            XFree(name);
            if (found == title)
                return parent;
        }

        XQueryTree(display, parent, out _, out _, out nint children, out uint count);
        nint[] windows = new nint[count];
        if (count > 0)
            Marshal.Copy(children, windows, 0, windows.Length);

        XFree(children);
        return windows.Select(child => Find(child, title)).FirstOrDefault(found => found != 0);
    }

    [LibraryImport(X11)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(X11)]
    private static partial void XCloseDisplay(nint display);

    [LibraryImport(X11)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(X11)]
    private static partial int XFetchName(nint display, nint window, out nint name);

    [LibraryImport(X11)]
    private static partial void XFree(nint data);

    [LibraryImport(X11)]
    private static partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint children, out uint count);

    [LibraryImport(X11)]
    private static partial int XTranslateCoordinates(nint display, nint source, nint target, int x, int y, out int newX, out int newY, out nint child);

    [LibraryImport(X11)]
    private static partial void XSync(nint display, int discardsEvents);

    [LibraryImport(XTest)]
    private static partial void XTestFakeMotionEvent(nint display, int screen, int x, int y, nuint delay);

    [LibraryImport(XTest)]
    private static partial void XTestFakeButtonEvent(nint display, uint button, int isDown, nuint delay);
}
