/*
 * Runs a copy of play.sh in a temporary folder that is laid out like a small repository, and
 * checks when it builds the game and packs the stories. A shell script named dotnet stands first
 * on the PATH: it only notes a publish in the file "builds" but hands packing on to the real
 * dotnet. Tests change stories with WriteStory, call Start and look at the files and the error
 * output that it leaves.
 */
using System.Diagnostics;
using Velmora.Tests.Stories;

namespace Velmora.Tests;

/// <summary>What <c>play.sh</c> does before the game starts. There is no game here, and a script stands for the SDK.</summary>
public sealed class PlayScriptTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("velmora-play-").FullName;

    public PlayScriptTests()
    {
        // On Unix the copy keeps its permission to execute, which Start needs.
        File.Copy(Path.Combine(Resources.Folder, "../play.sh"), Path.Combine(folder, "play.sh"));
        Write("Directory.Build.props", "<Project/>");
        Write("src/Velmora/Program.cs", "");
        WriteScript("tools/need.sh", "");
        // Publishing sleeps a second so that two starts overlap. For packing, the first entry is
        // cut from PATH, since the script would otherwise find and call itself again.
        WriteScript("sdk/dotnet", $$"""
            case "$1" in
                publish) mkdir -p src/Velmora/bin; echo built >> builds; sleep 1 ;;
                *StoryPackages.dll) PATH=${PATH#*:} exec dotnet {{StoryPacker.Program}} "$2" "$3" ;;
            esac
            """);
        WriteStory("rain", "lang");
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [FactOn("Linux", "Elsewhere play.sh leaves it to the build what there is to do.")]
    public void Two_players_who_start_at_once_build_the_game_once()
    {
        Parallel.For(0, 2, _ => Start());
        // Each publish appends a line, so a second build would show as a second "built".
        Assert.Equal(["built"], File.ReadAllLines(Path.Combine(folder, "builds")));
    }

    [FactOn("Linux", "Elsewhere play.sh leaves it to the build what there is to do.")]
    public void Stories_are_packed_only_when_one_has_changed_and_their_mistakes_are_told_each_time()
    {
        string package = Path.Combine(folder, "stories/bin/rain.zip");
        WriteStory("tide", "long");
        Assert.Contains("manifest.xml:1: <manifest> has no \"long\"", Start());
        DateTime packed = File.GetLastWriteTimeUtc(package);
        Assert.Contains("manifest.xml:1: <manifest> has no \"long\"", Start());
        Assert.Equal(packed, File.GetLastWriteTimeUtc(package));

        WriteStory("tide", "lang");
        Assert.Equal("", Start());
        // Only "tide" was changed, yet the package of "rain" is written anew, so one change packs
        // both.
        Assert.NotEqual(packed, File.GetLastWriteTimeUtc(package));
    }

    /// <summary>Starts the game, and tells what its player reads in the terminal.</summary>
    private string Start()
    {
        var start = new ProcessStartInfo(Path.Combine(folder, "play.sh")) { RedirectStandardError = true };
        start.Environment["PATH"] = $"{Path.Combine(folder, "sdk")}:{start.Environment["PATH"]}";
        using Process game = Process.Start(start)!;
        // Reads until the script and whatever shares its error output have closed it. The exit
        // code is not looked at.
        return game.StandardError.ReadToEnd();
    }

    private void WriteStory(string name, string attribute)
    {
        const string Episodes = """<episodes><episode id="1"><chapters><chapter id="1" path="script.txt" canvas="stage.xml"/></chapters></episode></episodes>""";
        Write($"stories/{name}/manifest.xml", $"""<manifest package="{name}" {attribute}="en"><engine version="1"/>{Episodes}</manifest>""");
        Write($"stories/{name}/script.txt", "() One.");
        Write($"stories/{name}/stage.xml", "<canvas/>");
    }

    private void WriteScript(string path, string commands)
    {
        Write(path, $"#!/bin/sh\n{commands}\n");
        // The owner may read and execute but not write, so a script can be written only once per
        // folder by an ordinary user.
        if (!OperatingSystem.IsWindows())
            File.SetUnixFileMode(Path.Combine(folder, path), UnixFileMode.UserRead | UnixFileMode.UserExecute);
    }

    private void Write(string path, string text)
    {
        string file = Path.Combine(folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
