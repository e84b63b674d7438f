using System.Runtime.InteropServices;
using Raylib_cs;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// Gives the keys to the system's input method while the player writes, and only then. Japanese, for one, is typed by sound, and Enter takes
/// a spelling; in a story the same keys choose and lead on.
/// </summary>
internal static unsafe partial class InputMethod
{
    private const string ObjectiveC = "/usr/lib/libobjc.dylib";

    private static bool isWriting = true;
    private static bool isComposing;

    /// <summary>Whether the newest keys were for the input method, though the graphics library tells of them. It does so on macOS.</summary>
    public static bool HasKeys { get; private set; }

    /// <summary>Called once a frame, before its keys are read.</summary>
    public static void Follow(bool isWriting, bool hasText)
    {
        if (OperatingSystem.IsLinux())
            X11InputMethod.Follow(isWriting);
        else if (OperatingSystem.IsMacOS())
            FollowMacOS(isWriting, hasText);
        else if (isWriting != InputMethod.isWriting)
            SwitchWindows(isWriting);

        InputMethod.isWriting = isWriting;
    }

    private static void SwitchWindows(bool isOn)
    {
        const uint TheUsualOne = 0x10;
        _ = ImmAssociateContextEx((nint)Raylib.GetWindowHandle(), 0, isOn ? TheUsualOne : 0);
    }

    /// <summary>The key that took a spelling belongs to the input method as well, though there is no text any more that could change.</summary>
    private static void FollowMacOS(bool isWriting, bool hasText)
    {
        nint pool = objc_autoreleasePoolPush();
        nint context = Send(objc_getClass("NSTextInputContext"), sel_registerName("currentInputContext"));
        nint writer = Send(context, sel_registerName("client"));
        bool hasDraft = (byte)Send(writer, sel_registerName("hasMarkedText")) != 0;
        HasKeys = isWriting && (hasDraft || isComposing);

        // The graphics library passes the text on, but would keep its draft, and all keys with it, for good.
        if (hasDraft && hasText)
            Send(writer, sel_registerName("unmarkText"));

        isComposing = hasDraft && !hasText;
        objc_autoreleasePoolPop(pool);
    }

    [LibraryImport("imm32")]
    private static partial int ImmAssociateContextEx(nint window, nint context, uint choice);

    [LibraryImport(ObjectiveC)]
    private static partial nint objc_autoreleasePoolPush();

    [LibraryImport(ObjectiveC)]
    private static partial void objc_autoreleasePoolPop(nint pool);

    [LibraryImport(ObjectiveC, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint objc_getClass(string name);

    [LibraryImport(ObjectiveC, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint sel_registerName(string name);

    /// <summary>Sends a message to an object of the system's. Nobody at all answers with 0.</summary>
    [LibraryImport(ObjectiveC, EntryPoint = "objc_msgSend")]
    private static partial nint Send(nint to, nint message);
}
