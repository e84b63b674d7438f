using System.IO.Compression;
using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Text;
using Velmora.Scenario.Checking;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Modules;
using Velmora.Scenario.Parsing;
using Velmora.Stage;
using Velmora.Stage.Layout;
using Velmora.Tests.Stage;

namespace Velmora.Tests;

/// <summary>Reads every story that the build packed, so that a wrong name is found before a reader misses what it stands for.</summary>
public sealed class StoryPackageTests : StageTest
{
    /// <summary>What a bubble has room for.</summary>
    private static readonly Vector2 Bubble = new(640, 92);

    private readonly List<string> mistakes = [];

    private string storyName = "";

    [Fact]
    public void Stories_have_all_that_they_ask_for_and_lines_that_fit()
    {
        string[] packages = Directory.GetFiles(Path.Combine(Resources.Folder, "../stories/bin"), "*.zip");
        Assert.NotEmpty(packages);

        // What the parser and the stage complain of counts too.
        Log.Written += entry => Tell(entry.Message);
        foreach ((string package, string language) in packages.SelectMany(package => Languages(package).Select(language => (package, language))))
        {
            using var provider = new ZipResourceProvider(package, language);
            ResourceProvider.Provider = provider;
            var manifest = ScenarioManifest.Read(ResourceProvider.LoadText("manifest.xml")!);
            storyName = manifest.Package!;
            foreach (ManifestChapter chapter in manifest.Episodes!.SelectMany(episode => episode.Chapters!))
                CheckChapter(chapter, manifest);
        }

        Step();
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes.Distinct()));
    }

    /// <summary>The folders with a manifest: that of the package itself, and one for each further language.</summary>
    private static string[] Languages(string package)
    {
        using ZipArchive archive = ZipFile.OpenRead(package);
        return [.. archive.Entries.Where(entry => entry.Name == "manifest.xml").Select(entry => entry.FullName.Split('/')[..^1].FirstOrDefault(""))];
    }

    private void CheckChapter(ManifestChapter chapter, ScenarioManifest story)
    {
        Assert.True(CanvasManager.Load(chapter.Canvas!));
        CanvasData layout = CanvasManager.Document!;
        foreach (string asset in layout.Nodes.SelectMany(node => node.GetAssetsList()).Where(asset => !ResourceProvider.Has(asset)))
            Tell($"{chapter.Canvas}: the story has no file {asset}.");

        List<ScenarioCommand> commands = ScriptParserV1.Parse(
            ResourceProvider.LoadText(chapter.Path!)!, chapter.Path!, ResourceProvider.LoadTranslation());
        Dictionary<string, string> speakers = UIModule.LoadNicknames();
        foreach (string mistake in ChapterCheck.FindMistakes(chapter.Path!, commands, layout, speakers.Keys, story))
            Tell(mistake);

        foreach ((string speaker, string name) in speakers.Where(speaker => speaker.Key.StartsWith("[name:", StringComparison.Ordinal) && speaker.Value != speaker.Key))
            Tell($"canvas: the reader is always called {name}, not by the chosen name.");

        foreach (TextCommand text in commands.OfType<TextCommand>().Where(text => !Fits(text.Text.Trim())))
            Tell($"{chapter.Path}:{text.Line}: the text does not fit into two lines.");
    }

    private void Tell(string mistake) => mistakes.Add($"{storyName}: {mistake}");

    private static bool Fits(string text)
    {
        var layout = new TextLayout();
        layout.Update(text, new TextStyle { Size = 33 }, Bubble);
        return layout.Size.X <= Bubble.X && layout.Lines.Length <= 2;
    }
}
