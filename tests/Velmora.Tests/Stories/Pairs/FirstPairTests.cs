using System.Text.RegularExpressions;
using Velmora.Tests.LocalServer;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>What two authors meet who follow the page "A story for two" to the letter.</summary>
public sealed partial class FirstPairTests : IDisposable
{
    private const string Package = "my.first.pair";

    private readonly string folder = Directory.CreateTempSubdirectory("velmora-first-pair-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task The_story_of_the_page_plays_in_two_games()
    {
        WriteStory();
        using ServerProcess server = ServerProcess.Start(Path.Combine(folder, "server.db"), "--stories", folder);
        var room = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        using var failure = new CancellationTokenSource();
        string[][] read = await Task.WhenAll(
            PairedPlayer.Start(server.Address, Package, "That's what it says!", opensRoom: true, ["The shoe"], room, failure),
            PairedPlayer.Start(server.Address, Package, "That's what it says!", opensRoom: false, [], room, failure));

        Assert.Contains(read[0], line => line.StartsWith("You have eggs", StringComparison.Ordinal));
        Assert.Contains(read[1], line => line.StartsWith("You have the recipe", StringComparison.Ordinal));
    }

    /// <summary>Lays out the files of the page, beside the figures that they take over, and packs them as the build does.</summary>
    private void WriteStory()
    {
        string project = Path.Combine(Resources.Folder, "..");
        foreach (Match file in FileOnPage().Matches(File.ReadAllText(Path.Combine(project, "docs/story-for-two.md")).ReplaceLineEndings("\n")))
        {
            string name = file.Groups["name"].Value;
            string path = Path.Combine(folder, name.StartsWith("stories/", StringComparison.Ordinal) ? Path.GetFileName(name) : $"pair/{name}");
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, file.Groups["text"].Value);
        }

        string figures = Path.Combine(project, "stories/crossed-lines/figures");
        foreach (string picture in Directory.GetFiles(figures, "*.png", SearchOption.AllDirectories))
        {
            string copy = Path.Combine(folder, "crossed-lines/figures", Path.GetRelativePath(figures, picture));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(picture, copy);
        }

        Assert.Empty(StoryPacker.Pack(folder));
    }

    /// <summary>A file's name at the start of a line, and its text below it.</summary>
    [GeneratedRegex(@"^`(?<name>[\w./]+)`[^\n]*\n\n```\w*\n(?<text>.*?)```", RegexOptions.Multiline | RegexOptions.Singleline)]
    private static partial Regex FileOnPage();
}
