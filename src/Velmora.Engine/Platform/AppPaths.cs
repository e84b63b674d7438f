namespace Velmora.Engine.Platform;

/// <summary>
/// The folders that belong to this player on this machine. A process that named no app, such as a test,
/// gets folders of its own that leave with it.
/// </summary>
public static class AppPaths
{
    private static string? data;
    private static string? cache;
    private static string? temporary;

    /// <summary>Open as long as the game runs, which keeps others from opening it.</summary>
    private static FileStream? mark;

    static AppPaths() => AppDomain.CurrentDomain.ProcessExit += (_, _) => DeleteTemporary();

    /// <summary>Holds what must last: saves, settings, the log.</summary>
    public static string Data => Existing(data ?? Path.Combine(Temporary, "data"));

    /// <summary>Holds what can be fetched again.</summary>
    public static string Cache => Existing(cache ?? Path.Combine(Temporary, "cache"));

    private static string Temporary => temporary ??= Directory.CreateTempSubdirectory("velmora-").FullName;

    /// <summary>
    /// Chooses the system's folders for an app, or one folder for everything, so that two players can share a machine.
    /// Two runs of the game would write over what the other one saved, so each folder serves only one at a time.
    /// </summary>
    /// <exception cref="StartException">The folder cannot be written to, or serves another run.</exception>
    public static void Use(string appName, string? folder = null)
    {
        Reset();
        string root = folder is null ? "" : Path.GetFullPath(folder);
        string wantedData = folder is null
            ? Path.Combine(SystemFolder(Environment.SpecialFolder.LocalApplicationData), appName)
            : Path.Combine(root, "data");
        string wantedCache = folder is null ? SystemCache(appName) : Path.Combine(root, "cache");

        try
        {
            Directory.CreateDirectory(wantedCache);
            Directory.CreateDirectory(wantedData);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new StartException($"The player's folder cannot be made: {exception.Message}");
        }

        mark = Mark(wantedData);
        data = wantedData;
        cache = wantedCache;
    }

    internal static void Reset()
    {
        mark?.Dispose();
        mark = null;
        data = cache = null;
        DeleteTemporary();
    }

    /// <summary>Lets a folder serve one run: until the answer is closed, nobody else gets one for it.</summary>
    internal static FileStream Mark(string folder)
    {
        try
        {
            return BusyFile.Claim(Path.Combine(folder, "running"))
                ?? throw new StartException($"The game runs already, with the player's folder {folder}.") { IsSecondRun = true };
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new StartException($"The player's folder cannot be written to: {exception.Message}");
        }
    }

    private static string SystemCache(string appName)
    {
        if (OperatingSystem.IsWindows())
            return Path.Combine(SystemFolder(Environment.SpecialFolder.LocalApplicationData), appName, "Cache");

        string home = SystemFolder(Environment.SpecialFolder.UserProfile);
        if (OperatingSystem.IsMacOS())
            return Path.Combine(home, "Library", "Caches", appName);

        string? chosen = Environment.GetEnvironmentVariable("XDG_CACHE_HOME");
        return Path.Combine(Path.IsPathRooted(chosen) ? chosen : Path.Combine(home, ".cache"), appName);
    }

    private static string SystemFolder(Environment.SpecialFolder folder) =>
        Environment.GetFolderPath(folder, Environment.SpecialFolderOption.DoNotVerify);

    private static string Existing(string folder) => Directory.CreateDirectory(folder).FullName;

    private static void DeleteTemporary()
    {
        if (temporary is null)
            return;

        try
        {
            Directory.Delete(temporary, recursive: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"{temporary} stays behind: {exception.Message}");
        }

        temporary = null;
    }
}
