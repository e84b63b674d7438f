using System.Runtime.InteropServices;
using Raylib_cs;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// What is written on the keys. The graphics library names a key by what an American keyboard has in its place, but whoever presses
/// Ctrl+A on a French one presses the key that has the A there.
/// </summary>
internal static unsafe partial class KeyboardLayout
{
    private const string Carbon = "/System/Library/Frameworks/Carbon.framework/Carbon";
    private const string CoreServices = "/System/Library/Frameworks/CoreServices.framework/CoreServices";
    private const string CoreFoundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";

    /// <summary>The keys in the order in which keyboards number them, from 16 on; other keys lie in the gaps.</summary>
    private const string Places = "QWERTYUIOP[]\0\0ASDFGHJKL;'\0\0\0ZXCVBNM,./";

    private const int FirstPlace = 16;

    /// <summary>Their numbers on macOS.</summary>
    private static ReadOnlySpan<byte> MacPlaces =>
    [
        12, 13, 14, 15, 17, 16, 32, 34, 31, 35, 33, 30, 0, 0,
        0, 1, 2, 3, 5, 4, 38, 40, 37, 41, 39, 0, 0, 0,
        6, 7, 8, 9, 11, 45, 46, 43, 47, 44,
    ];

    /// <summary>The key by its letter. Where that is none of ours, as on a Greek keyboard, shortcuts go by the place.</summary>
    public static KeyboardKey Read(KeyboardKey place)
    {
        int index = Places.IndexOf((char)place, StringComparison.Ordinal);
        if (index < 0)
            return place;

        uint written = Ask(index);
        return written is > ' ' and <= '~' ? (KeyboardKey)char.ToUpperInvariant((char)written) : place;
    }

    /// <summary>The character on a key; 0 where the system does not say.</summary>
    private static uint Ask(int index)
    {
        try
        {
            return OperatingSystem.IsWindows() ? AskWindows((uint)(FirstPlace + index))
                : OperatingSystem.IsMacOS() ? AskMacOS(MacPlaces[index])
                : X11Display.ReadKey(FirstPlace + index);
        }
        catch (Exception lack) when (lack is DllNotFoundException or EntryPointNotFoundException)
        {
            return 0;
        }
    }

    private static uint AskWindows(uint place)
    {
        const uint FromPlaceToKey = 1;
        const uint FromKeyToCharacter = 2;
        return MapVirtualKeyW(MapVirtualKeyW(place, FromPlaceToKey), FromKeyToCharacter);
    }

    /// <summary>Some layouts have other letters while Cmd is held, for just this.</summary>
    private static uint AskMacOS(ushort place)
    {
        const ushort Display = 3;
        const uint WithCommand = 1;
        const uint WithoutDeadKeys = 1;

        nint source = TISCopyCurrentKeyboardLayoutInputSource();
        if (source == 0)
            return 0;

        nint name = *(nint*)NativeLibrary.GetExport(NativeLibrary.Load(Carbon), "kTISPropertyUnicodeKeyLayoutData");
        nint layout = TISGetInputSourceProperty(source, name);
        uint deadKeys = 0;
        nuint length = 0;
        char written = '\0';
        if (layout != 0)
            _ = UCKeyTranslate(CFDataGetBytePtr(layout), place, Display, WithCommand, LMGetKbdType(), WithoutDeadKeys, &deadKeys, 1, &length, &written);

        CFRelease(source);
        return written;
    }

    [LibraryImport("user32")]
    private static partial uint MapVirtualKeyW(uint code, uint kind);

    [LibraryImport(Carbon)]
    private static partial nint TISCopyCurrentKeyboardLayoutInputSource();

    [LibraryImport(Carbon)]
    private static partial nint TISGetInputSourceProperty(nint source, nint name);

    [LibraryImport(Carbon)]
    private static partial byte LMGetKbdType();

    [LibraryImport(CoreServices)]
    private static partial int UCKeyTranslate(
        nint layout, ushort key, ushort action, uint modifiers, uint keyboard, uint options, uint* deadKeys, nuint longest, nuint* length, char* text);

    [LibraryImport(CoreFoundation)]
    private static partial nint CFDataGetBytePtr(nint data);

    [LibraryImport(CoreFoundation)]
    private static partial void CFRelease(nint thing);
}
