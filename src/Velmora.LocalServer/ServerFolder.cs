using Velmora.Engine.Platform;

namespace Velmora.LocalServer;

/// <summary>Where the server keeps its things, and where games find its address.</summary>
public static class ServerFolder
{
    /// <summary>All players of this system user share one server, whatever folders they chose for themselves.</summary>
    public static string DefaultData => Path.Combine(Home, "server", "server.db");

    /// <summary>Games of developers share another one, which obeys their tools and has no player's account.</summary>
    public static string DeveloperData => Path.Combine(Home, "developer", "server", "server.db");

    /// <summary>Holds the <see cref="ServerAddress"/> of the server that serves this data.</summary>
    public static string AddressFile(string data) => Beside(data, "address");

    public static string LogFile(string data) => Beside(data, "log");

    /// <summary>Holds what guests from the network have to know and to see.</summary>
    internal static string GuestFile(string data) => Beside(data, "guests");

    internal static string LockFile(string data) => Beside(data, "lock");

    /// <summary>Makes the folder, unless it is there. What players did and answered is nobody else's business on this machine.</summary>
    internal static void Make(string folder)
    {
        // Elsewhere the user's own folder is closed to others.
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(folder);
        else
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>Writes a file that no other user of this machine can read. It is there as a whole or not at all.</summary>
    internal static void WriteForOwner(string file, string text)
    {
        string draft = $"{file}.new";
        BusyFile.Retry(() => File.Delete(draft));
        using (var writer = new StreamWriter(draft, PrivateFile.Options(FileMode.CreateNew)))
            writer.Write(text);

        BusyFile.Retry(() => File.Move(draft, file, overwrite: true));
    }

    private static string Home => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Velmora");

    private static string Beside(string data, string kind) => Path.ChangeExtension(data, kind);
}
