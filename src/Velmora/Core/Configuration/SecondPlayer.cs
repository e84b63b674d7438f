namespace Velmora.Core.Configuration;

/// <summary>How a second player joins in: on the same machine, where the game serves one player from each folder, or from another one.</summary>
public static class SecondPlayer
{
    /// <summary>Where further players of this machine are sent, below their home.</summary>
    private static readonly string[] Folders = ["second-player", "third-player", "fourth-player", "fifth-player"];

    /// <summary>What this game was told and the other one has to be told too, such as another story: else the two would not meet.</summary>
    public static IReadOnlyList<string> SharedOptions { get; set; } = [];

    /// <summary>All that this game was told.</summary>
    public static IReadOnlyList<string> OwnOptions { get; set; } = [];

    /// <summary>The full path of the folder that this game was told to serve; none for the system's own.</summary>
    public static string? OwnFolder { get; set; }

    /// <summary>What has to be typed on the same machine, wherever the terminal stands.</summary>
    public static string Command => string.Join(' ', [.. FindProgram(), .. SharedOptions.Select(Quote), "--user-folder", $"~/{FindNextFolder()}"]);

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
        if (IsPlain(word))
            return word;

        int root = word.IndexOfAny(['/', ':']) + 1;
        (string start, string rest) = IsPlain(word[..root]) ? (word[..root], word[root..]) : ("", word);
        return OperatingSystem.IsWindows() ? $"{start}\"{rest}\"" : $"{start}'{rest.Replace("'", @"'\''", StringComparison.Ordinal)}'";
    }

    private static bool IsPlain(string word) =>
        word.All(letter => char.IsLetterOrDigit(letter) || letter == Path.DirectorySeparatorChar || "/:.-_".Contains(letter));

    /// <summary>The one behind this player's own: that is taken, and so are those before it.</summary>
    private static string FindNextFolder()
    {
        string home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        StringComparison comparison = OperatingSystem.IsLinux() ? StringComparison.Ordinal : StringComparison.OrdinalIgnoreCase;
        int own = Array.FindIndex(Folders, name => Path.GetFullPath(name, home).Equals(OwnFolder, comparison));
        return Folders[(own + 1) % Folders.Length];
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
