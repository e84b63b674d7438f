namespace Velmora.Core.Configuration;

/// <summary>How a second player joins in: on the same machine, where the game serves one player from each folder, or from another one.</summary>
public static class SecondPlayer
{
    /// <summary>What this game was told and the other one has to be told too, such as another story: else the two would not meet.</summary>
    public static IReadOnlyList<string> SharedOptions { get; set; } = [];

    /// <summary>All that this game was told.</summary>
    public static IReadOnlyList<string> OwnOptions { get; set; } = [];

    /// <summary>What has to be typed on the same machine, wherever the terminal stands.</summary>
    public static string Command => string.Join(' ', [.. FindProgram(), .. SharedOptions.Select(Quote), "--user-folder", "~/second-player"]);

    /// <summary>What this player types to let in somebody from another machine.</summary>
    public static string HostCommand => string.Join(' ', [.. FindProgram(), .. OwnOptions.Select(Quote), "--host"]);

    /// <summary>Whether this game lies in a folder of its own, without its sources.</summary>
    public static bool IsPublished => !File.Exists(Script);

    /// <summary>Starts the game from its sources, though not on Windows.</summary>
    private static string Script => Path.Combine(Path.GetDirectoryName(Resources.Folder)!, "play.sh");

    /// <summary>
    /// A word as every shell of this system takes it, also for a program: to PowerShell a line that begins with a quotation mark is a text,
    /// so what a path begins with stands before it.
    /// </summary>
    internal static string Quote(string word)
    {
        if (word.All(letter => char.IsLetterOrDigit(letter) || letter == Path.DirectorySeparatorChar || "/:.-_".Contains(letter)))
            return word;

        int root = word.IndexOfAny(['/', ':']) + 1;
        (string start, string rest) = (word[..root], word[root..]);
        return OperatingSystem.IsWindows() ? $"{start}\"{rest}\"" : $"{start}'{rest.Replace("'", @"'\''", StringComparison.Ordinal)}'";
    }

    private static string[] FindProgram()
    {
        if (!OperatingSystem.IsWindows() && !IsPublished)
            return [Quote(Script)];

        // A program that was only built may not find the .NET that has built it.
        return IsPublished && Environment.ProcessPath is { } program && Path.GetFileNameWithoutExtension(program) != "dotnet"
            ? [Quote(program)]
            : ["dotnet", Quote(Path.Combine(AppContext.BaseDirectory, "Velmora.dll"))];
    }
}
