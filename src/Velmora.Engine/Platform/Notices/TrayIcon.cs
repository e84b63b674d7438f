using System.Runtime.InteropServices;

namespace Velmora.Engine.Platform.Notices;

/// <summary>Notices on Windows: they come from an icon beside the clock, which stays only as long as the newest of them.</summary>
internal static partial class TrayIcon
{
    private const uint Add = 0;
    private const uint Change = 1;
    private const uint Delete = 2;

    private const int UsualSeconds = 20;

    private static int count;

    /// <summary>Shows a notice of the game that has this window.</summary>
    public static async Task Show(Notice notice, nint window)
    {
        int number = Interlocked.Increment(ref count);
        IconData icon = Describe(notice, window);
        if (!Tell(Change, icon) && !Tell(Add, icon))
            throw new InvalidOperationException("Windows takes no icon beside the clock.");

        await Task.Delay(TimeSpan.FromSeconds(notice.Seconds > 0 ? notice.Seconds : UsualSeconds));
        if (number == count)
            Remove(window);
    }

    /// <summary>Takes the icon away, if there ever was one. That of a window that is gone would stay until the mouse comes by.</summary>
    public static void Remove(nint window)
    {
        if (count > 0)
            Tell(Delete, For(window));
    }

    private static unsafe bool Tell(uint command, IconData icon) => Shell_NotifyIconW(command, &icon) != 0;

    private static unsafe IconData For(nint window) => new() { Size = (uint)sizeof(IconData), Window = window };

    private static unsafe IconData Describe(Notice notice, nint window)
    {
        const uint HasIcon = 2;
        const uint HasTip = 4;
        const uint HasNotice = 16;
        const uint WithIconOfGame = 4;
        const uint RespectsQuietTime = 128;
        const uint AskForIcon = 0x7F;

        IconData icon = For(window);
        icon.Flags = HasIcon | HasTip | HasNotice;
        icon.Icon = SendMessageW(window, AskForIcon, 0, 0);
        icon.Kind = WithIconOfGame | RespectsQuietTime;
        Write(AppDomain.CurrentDomain.FriendlyName, new Span<char>(icon.Tip, 128));
        Write(notice.Title, new Span<char>(icon.Title, 64));
        Write(notice.Text, new Span<char>(icon.Text, 256));
        return icon;
    }

    /// <summary>Leaves out what is too long; the last letter is the end mark.</summary>
    private static void Write(string text, Span<char> target) => text.AsSpan(0, Math.Min(text.Length, target.Length - 1)).CopyTo(target);

    [LibraryImport("shell32")]
    private static unsafe partial int Shell_NotifyIconW(uint command, IconData* icon);

    [LibraryImport("user32")]
    private static partial nint SendMessageW(nint window, uint message, nint first, nint second);

    [StructLayout(LayoutKind.Sequential)]
    private unsafe struct IconData
    {
        public uint Size;
        public nint Window;
        public uint Id;
        public uint Flags;
        public uint Message;
        public nint Icon;
        public fixed char Tip[128];
        public uint State;
        public uint StateMask;
        public fixed char Text[256];
        public uint Version;
        public fixed char Title[64];
        public uint Kind;
        public Guid Item;
        public nint LargeIcon;
    }
}
