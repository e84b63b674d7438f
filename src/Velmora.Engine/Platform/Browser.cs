using System.ComponentModel;
using System.Diagnostics;

namespace Velmora.Engine.Platform;

/// <summary>Opens web pages outside the game.</summary>
public static class Browser
{
    /// <summary>Raised with an address for which, after a moment, no browser was found.</summary>
    public static event Action<string>? Missed;

    /// <summary>What opens an address that passed the check. Nothing does until there is a window; a test can put its own here.</summary>
    public static Func<Uri, bool> Opener { get; set; } = StayClosed;

    /// <summary>Opens an absolute http or https address; everything else is refused, and false tells of it.</summary>
    public static bool Open(string address)
    {
        if (IsWebAddress(address))
            return Opener(new Uri(address));

        Log.Warning($"Not a web address: {address}");
        return false;
    }

    public static bool IsWebAddress(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);

    internal static void Reset() => Opener = StayClosed;

    /// <summary>Opens the page in the browser that the user chose in the system.</summary>
    internal static bool OpenOutside(Uri uri)
    {
        try
        {
            Process? process = Process.Start(CommandFor(uri));
            if (process is not null && !OperatingSystem.IsWindows())
                _ = Watch(process, uri);

            return true;
        }
        catch (Win32Exception exception)
        {
            Log.Error($"No browser could be started for {uri}: {exception.Message}");
            return false;
        }
    }

    /// <summary>The program that opens a page, with the address as its only argument.</summary>
    internal static ProcessStartInfo CommandFor(Uri uri)
    {
        // Windows hands an address to the browser only this way; despite the name no command shell takes part.
        if (OperatingSystem.IsWindows())
            return new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true };

        return new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open", [uri.AbsoluteUri]);
    }

    /// <summary>On Linux the command looks for a browser, and may find none. One that ends much later was closed by the player.</summary>
    private static async Task Watch(Process command, Uri uri)
    {
        using (command)
        {
            await Task.WhenAny(command.WaitForExitAsync(), Task.Delay(TimeSpan.FromSeconds(5)));
            if (command.HasExited && command.ExitCode != 0)
                Missed?.Invoke(uri.AbsoluteUri);
        }
    }

    private static bool StayClosed(Uri uri)
    {
        Log.Info($"Without a window no browser opens {uri}");
        return false;
    }
}
