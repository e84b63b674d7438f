namespace Velmora.Core.Configuration;

/// <summary>How a second player joins in on the same machine: the game serves one player from each folder.</summary>
public static class SecondPlayer
{
    /// <summary>What this game was told and the other one has to be told too, such as another story: else the two would not meet.</summary>
    public static IReadOnlyList<string> SharedOptions { get; set; } = [];

    /// <summary>What has to be typed, for the way in which this game was started.</summary>
    public static string Command => string.Join(' ', [FindProgram(), .. SharedOptions, "--user-folder", Folder]);

    /// <summary>Only some shells know a short name for the player's home.</summary>
    private static string Folder => OperatingSystem.IsWindows() ? "second-player" : "~/second-player";

    private static string FindProgram()
    {
        // Where the game was built with its script, that is the shortest way.
        if (!OperatingSystem.IsWindows() && AppContext.BaseDirectory.Contains("/src/Velmora/bin/", StringComparison.Ordinal))
            return "./play.sh";

        string program = Environment.ProcessPath ?? "Velmora";
        return Path.GetFileNameWithoutExtension(program) == "dotnet"
            ? $"dotnet \"{Path.Combine(AppContext.BaseDirectory, "Velmora.dll")}\""
            : $"\"{program}\"";
    }
}
