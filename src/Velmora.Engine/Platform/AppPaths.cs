namespace Velmora.Engine.Platform;

/// <summary>
/// The folders that belong to this player on this machine. A process that named no app, such as a test,
/// gets folders of its own that leave with it.
/// </summary>
public static class AppPaths
{
    /// <summary>The start option that puts everything into another folder, so that two players can share a machine.</summary>
    public const string FolderOption = "--user-folder";

    private static string? data;
    private static string? cache;
    private static string? temporary;

    static AppPaths() => AppDomain.CurrentDomain.ProcessExit += (_, _) => DeleteTemporary();

    /// <summary>Holds what must last: saves, settings, the log.</summary>
    public static string Data => Existing(data ?? Path.Combine(Temporary, "data"));

    /// <summary>Holds what can be fetched again.</summary>
    public static string Cache => Existing(cache ?? Path.Combine(Temporary, "cache"));

    private static string Temporary => temporary ??= Directory.CreateTempSubdirectory("velmora-").FullName;

    /// <summary>Chooses the system's folders for an app, or the one that the start options name.</summary>
    public static void Use(string appName, params IReadOnlyList<string> startOptions)
    {
        if (FindFolder(startOptions) is { } folder)
        {
            string root = Path.GetFullPath(folder);
            data = Path.Combine(root, "data");
            cache = Path.Combine(root, "cache");
            return;
        }

        data = Path.Combine(SystemFolder(Environment.SpecialFolder.LocalApplicationData), appName);
        cache = SystemCache(appName);
    }

    internal static void Reset()
    {
        data = cache = null;
        DeleteTemporary();
    }

    private static string? FindFolder(IReadOnlyList<string> options)
    {
        for (int i = 0; i < options.Count; i++)
        {
            if (options[i].StartsWith(FolderOption + "=", StringComparison.Ordinal))
                return options[i][(FolderOption.Length + 1)..];

            if (options[i] != FolderOption)
                continue;

            return i + 1 < options.Count
                ? options[i + 1]
                : throw new ArgumentException($"{FolderOption} needs a folder after it.");
        }

        return null;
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
        Environment.GetFolderPath(folder, Environment.SpecialFolderOption.Create);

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
