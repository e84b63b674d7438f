namespace Velmora.LocalServer;

/// <summary>Where the server keeps its things, and where games find its address.</summary>
public static class ServerFolder
{
    /// <summary>All players of this system user share one server, whatever folders they chose for themselves.</summary>
    public static string DefaultData => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Velmora", "server", "server.db");

    /// <summary>Holds the base address of the server that serves this data, such as <c>http://localhost:8000</c>, and its greeting.</summary>
    public static string AddressFile(string data) => Beside(data, "address");

    internal static string LogFile(string data) => Beside(data, "log");

    internal static string LockFile(string data) => Beside(data, "lock");

    /// <summary>The nearest folder <c>content/</c>, from the program's own folder upwards. The stories lie beside it.</summary>
    internal static string FindContent()
    {
        for (DirectoryInfo? place = new(AppContext.BaseDirectory); place is not null; place = place.Parent)
        {
            string folder = Path.Combine(place.FullName, "content");
            if (Directory.Exists(folder))
                return folder;
        }

        return Path.Combine(AppContext.BaseDirectory, "content");
    }

    private static string Beside(string data, string kind) => Path.ChangeExtension(data, kind);
}
