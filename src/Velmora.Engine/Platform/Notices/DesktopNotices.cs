using System.Diagnostics;

namespace Velmora.Engine.Platform.Notices;

/// <summary>A short text that the desktop shows beside all windows, in place of one with the same id.</summary>
public sealed record Notice(int Id, string Title, string Text)
{
    /// <summary>How long it stays, where the desktop lets the game decide; 0 for as long as is usual there.</summary>
    public int Seconds { get; init; }

    /// <summary>Comes also while the player has the game in front. There a reminder would only be in the way.</summary>
    public bool IsForPlayerInFront { get; init; }
}

/// <summary>Tells the player something while another window has the attention.</summary>
public static class DesktopNotices
{
    /// <summary>What shows a notice. Until there is a window the log tells of it; a test can put its own here.</summary>
    public static Action<Notice> Presenter { get; set; } = StayInLog;

    public static void Show(Notice notice) => Presenter(notice);

    internal static void Reset() => Presenter = StayInLog;

    /// <summary>Hands the notice of a window to the system. Nobody waits for that: it can take long, or there is nobody who shows notices.</summary>
    internal static void ShowOutside(Notice notice, nint window) => Task.Run(async () =>
    {
        try
        {
            if (OperatingSystem.IsWindows())
                await TrayIcon.Show(notice, window);
            else if (OperatingSystem.IsMacOS())
                Process.Start(CommandFor(notice))?.Dispose();
            else
                await MessageBus.Show(notice);
        }
        catch (Exception exception)
        {
            Log.Info($"The desktop does not show \"{notice.Title}\": {exception.GetType().Name}: {exception.Message}");
        }
    });

    /// <summary>The program of macOS that shows a notice. It gets the texts as arguments behind the dashes, so nothing in them is taken for a command.</summary>
    private static ProcessStartInfo CommandFor(Notice notice) => new("osascript",
    [
        "-e", "on run argv",
        "-e", "display notification (item 2 of argv) with title (item 1 of argv)",
        "-e", "end run",
        "--",
        notice.Title,
        notice.Text,
    ]);

    private static void StayInLog(Notice notice) => Log.Info($"Without a window no desktop shows \"{notice.Title}\"");
}
