using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Velmora.Engine.Platform.Notices;

/// <summary>Notices on Windows: each comes from an icon beside the clock, which stays only as long as the notice.</summary>
internal static partial class TrayIcon
{
    private const uint Add = 0;
    private const uint Delete = 2;

    private static readonly TimeSpan Lifetime = TimeSpan.FromSeconds(20);

    public static async Task Show(Notice notice)
    {
        IconData icon = Describe(notice);
        Tell(Delete, icon);
        if (!Tell(Add, icon))
            throw new InvalidOperationException("Windows takes no icon beside the clock.");

        // The icon of a program that has ended would stay until the mouse comes by.
        AppDomain.CurrentDomain.ProcessExit += Remove;
        await Task.Delay(Lifetime);
        AppDomain.CurrentDomain.ProcessExit -= Remove;
        Tell(Delete, icon);

        void Remove(object? sender, EventArgs arguments) => Tell(Delete, icon);
    }

    private static unsafe bool Tell(uint command, IconData icon) => Shell_NotifyIconW(command, &icon) != 0;

    private static unsafe IconData Describe(Notice notice)
    {
        const uint HasIcon = 2;
        const uint HasTip = 4;
        const uint HasNotice = 16;
        const uint WithIconOfGame = 4;
        const uint RespectsQuietTime = 128;
        const uint AskForIcon = 0x7F;

        using Process game = Process.GetCurrentProcess();
        IconData icon = new()
        {
            Size = (uint)sizeof(IconData),
            Window = game.MainWindowHandle,
            Id = (uint)notice.Id,
            Flags = HasIcon | HasTip | HasNotice,
            Icon = SendMessageW(game.MainWindowHandle, AskForIcon, 0, 0),
            Kind = WithIconOfGame | RespectsQuietTime,
        };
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
