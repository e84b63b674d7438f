using System.Globalization;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.LocalServer.Stories;
using Velmora.Server.Transport;

namespace Velmora;

/// <summary>What can be said when the game is started. An option's value stands behind it, or behind an equals sign.</summary>
internal sealed record StartOptions
{
    public const string Usage = """
        The game knows these options:
          --user-folder FOLDER   keeps all that belongs to the player there
          --story PACKAGE        plays another story, whose places are kept apart
          --scene NAME           begins with another scene
          --size 828x1472        opens a window of that size
          --screenshot FILE      writes a picture of the window, and ends the game
          --after SECONDS        waits so long before the picture
          --link ADDRESS         does what a link to the game says
          --host                 lets a friend on another machine play with you; the game says what to type there
          --server ADDRESS/CODE  plays with the friend whose game said that
          --developer            brings tools for developers and authors, with a player and a server of their own
          --help, -h             shows this list
        """;

    private const int SmallestWindow = 100;
    private const int LargestWindow = 8192;

    /// <summary>Where everything of the player lies, by its full path; none for the folders that the system has for that.</summary>
    public string? UserFolder { get; init; }

    /// <summary>The package of the story to play; none for the game's own.</summary>
    public string? Story { get; init; }

    /// <summary>The scene that the game begins with; none for the usual one.</summary>
    public string? Scene { get; init; }

    /// <summary>The size of the window in pixels; none lets it fit the display.</summary>
    public (int Width, int Height)? Size { get; init; }

    public string? Screenshot { get; init; }

    public float After { get; init; } = 1;

    /// <summary>A link that the game was opened with.</summary>
    public string? Link { get; init; }

    /// <summary>Whether this is a build for developers.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>Whether players of other machines may come to this one's server.</summary>
    public bool IsHost { get; init; }

    /// <summary>The server of another machine to play at; none for the own one.</summary>
    public GuestServer? Server { get; init; }

    /// <summary>Whether somebody only wants to know the options.</summary>
    public bool IsQuestion { get; init; }

    /// <summary>The player's folder for what is done here; none for that of the system.</summary>
    public string? PlayersFolder => UserFolder is null ? null : Path.Combine(UserFolder, OwnFolder);

    /// <summary>Names the system's folder for it.</summary>
    public string AppName => Path.Combine("Velmora", OwnFolder);

    /// <summary>
    /// Keeps apart what belongs to a developer, a server and an author's story; empty for the everyday game. Each server counts its plays
    /// from 1, and each story that is played by itself has the same number.
    /// </summary>
    private string OwnFolder => Path.Combine([
        .. IsDeveloper ? ["developer"] : Array.Empty<string>(),
        .. Server is not null ? ["servers", Server.FolderName] : Array.Empty<string>(),
        .. Story is not null ? ["stories", Story] : Array.Empty<string>(),
    ]);

    /// <summary>Those that a second player's game needs as well, as they were written.</summary>
    public IReadOnlyList<string> SharedOptions { get; init; } = [];

    /// <summary>All that was said, as it means the same in any folder.</summary>
    public IReadOnlyList<string> AllOptions { get; private init; } = [];

    /// <exception cref="StartException">An option is unknown or has no value that fits.</exception>
    public static StartOptions Read(IEnumerable<string> arguments)
    {
        var words = new Queue<string>(
            arguments.SelectMany(word => word.StartsWith("--", StringComparison.Ordinal) ? word.Split('=', 2) : [word]));
        var options = new StartOptions();
        List<string> said = [];
        while (words.TryDequeue(out string? name))
        {
            said.Add(name);
            options = options.With(name, ReadValue);

            string ReadValue()
            {
                if (!words.TryDequeue(out string? value) || value.Length == 0)
                    throw new StartException($"\"{name}\" needs a value.\n{Usage}");

                said.Add(name is "--user-folder" or "--screenshot" ? FindPath(value) : value);
                return said[^1];
            }
        }

        if (options is { IsHost: true, Server: not null })
            throw new StartException("The one of you who says --host needs no --server.");

        if (options is { Story: { } story, Server: null })
            CheckStory(story);

        return options with { AllOptions = said };
    }

    private StartOptions With(string name, Func<string> value) => name switch
    {
        "--user-folder" => this with { UserFolder = value() },
        "--story" => Share(name, value(), story => this with { Story = ReadName(story) }),
        "--scene" => this with { Scene = value() },
        "--size" => this with { Size = ReadSize(value()) },
        "--screenshot" => this with { Screenshot = value() },
        "--after" => this with { After = ReadSeconds(value()) },
        "--link" => this with { Link = value() },
        "--host" => this with { IsHost = true },
        "--server" => Share(name, value(), server => this with { Server = GuestServer.Read(server) }),
        "--developer" => this with { IsDeveloper = true, SharedOptions = [.. SharedOptions, name] },
        "--help" or "-h" => this with { IsQuestion = true },
        _ => throw new StartException($"There is no option \"{name}\".\n{Usage}"),
    };

    private StartOptions Share(string name, string value, Func<string, StartOptions> read) =>
        read(value) with { SharedOptions = [.. SharedOptions, name, value] };

    /// <summary>Looks for a story beside the game. A friend's server has its own ones.</summary>
    /// <exception cref="StartException">There is no such story, or its data file has a mistake.</exception>
    public static void CheckStory(string name)
    {
        string[] stories = Directory.Exists(StoryFiles.PackageFolder)
            ? [.. Directory.GetFiles(StoryFiles.PackageFolder, "*.zip").Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)]
            : [];
        if (!stories.Contains(name))
            throw new StartException($"There is no story package \"{name}\". There are: {string.Join(", ", stories)}.");

        try
        {
            // The server offers no story whose data file it cannot read, and the game would open another one.
            StoryData.Read(StoryFiles.PackageFolder, name);
        }
        catch (InvalidDataException mistake)
        {
            throw new StartException(mistake.Message);
        }
    }

    /// <summary>The player's places in a story have a folder of its name.</summary>
    private static string ReadName(string story) => FileUtility.IsPlainName(story) ? story : throw new StartException($"\"{story}\" is no name of a story.");

    /// <summary>Some shells leave the short name of the player's home as it is.</summary>
    private static string FindPath(string path) => Path.TrimEndingDirectorySeparator(Path.GetFullPath(path.Split(['/', Path.DirectorySeparatorChar])[0] == "~"
        ? Path.Join(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), path[1..])
        : path));

    private static (int Width, int Height) ReadSize(string text) =>
        text.Split('x') is [var width, var height]
        && int.TryParse(width, out int x) && x is >= SmallestWindow and <= LargestWindow
        && int.TryParse(height, out int y) && y is >= SmallestWindow and <= LargestWindow
            ? (x, y)
            : throw new StartException($"\"{text}\" is no size of a window. It takes {SmallestWindow} to {LargestWindow} pixels each way, as in 828x1472.");

    private static float ReadSeconds(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out float seconds) && seconds is >= 0 and < 1e6f
            ? seconds
            : throw new StartException($"\"{text}\" is no number of seconds.");
}
