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
using Velmora.Tests.Stories;

namespace Velmora.Tests;

/// <summary>Reads every story that the build packed, so that a wrong name is found before a reader misses what it stands for.</summary>
public sealed class StoryPackageTests : StageTest
{
    /// <summary>What a bubble has room for.</summary>
    private static readonly Vector2 Bubble = new(640, 92);

    private readonly List<string> mistakes = [];

    private string storyName = "";

    public StoryPackageTests() =>
        // What the parser and the stage complain of counts too.
        Log.Written += entry => Tell(entry.Message);

    [Fact]
    public void Stories_have_all_that_they_ask_for_and_lines_that_fit()
    {
        string folder = Path.Combine(Resources.Folder, "../stories/bin");
        Assert.NotEmpty(Directory.GetFiles(folder, "*.zip"));

        // These say why a story has no package.
        mistakes.AddRange(File.ReadAllLines(Path.Combine(folder, "mistakes.txt")));
        CheckStories(folder);
        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes.Distinct()));
    }

    [Fact]
    public void Mistakes_of_one_story_do_not_hide_those_of_another()
    {
        PlayableStory.Write(AppPaths.Data, "sand", ["reset_expression(choice:maybe)\nbackgroud(beach)"]);
        PlayableStory.Write(AppPaths.Data, "tide", ["wait(0,6)\nbackground(beech)\nbgm(Stage.xml)\nse(stage)\nset_expression(EFLG_met = 1)"]);
        PlayableStory.Write(AppPaths.Data, "moon", ["set_expression(CFLG_met = 1)\nset_expression(EFLG_met = 1)", "if(exp:(CFLG_met==1)&&(EFLG_met==1))\n{\n}"]);
        File.WriteAllText(Path.Combine(AppPaths.Data, "bin", "rain.zip"), "No package.");
        File.WriteAllText(Path.Combine(AppPaths.Data, "tide.json"), """
            {
              "endings": [{ "id": 2, "title": "Ebb", "chapter": 9, "flags": { "EFLG_mett": 1 } }],
              "id": 2 }
            """);
        StoryFiles.PackageFolder = Path.Combine(AppPaths.Data, "bin");
        CheckStories(StoryFiles.PackageFolder);

        string[] expected =
        [
            "rain: ", "sand: chapter1.txt:1: ", "sand: chapter1.txt:2: There is no command", "tide: chapter1.txt:1: \"wait\"", "tide: chapter1.txt:2: The stage",
            "moon: chapter2.txt:1: \"CFLG_met\" ends with the chapter that sets it",
            "tide: chapter1.txt:3: The story has no file \"Stage.xml\". Did you mean 'stage.xml'?",
            "tide: tide.json:2: the way to ending 2 cannot begin with chapter 9, for the story has 1.",
            "tide: tide.json:2: nobody comes to ending 2, for the last chapter, chapter1.txt, never says set_expression(CFLG_ending = 2).",
            "tide: tide.json:2: no script asks for the flag \"EFLG_mett\", so it leads to no ending. Did you mean 'EFLG_met'?",
            "tide: chapter1.txt:4: The story has no file \"stage\". Did you mean 'stage.xml'?",
        ];
        Assert.Equal(expected.Length, mistakes.Count);
        Assert.All(expected, start => Assert.Contains(mistakes, mistake => mistake.StartsWith(start, StringComparison.Ordinal)));
    }

    private void CheckStories(string folder)
    {
        foreach (string package in Directory.GetFiles(folder, "*.zip"))
        {
            storyName = Path.GetFileNameWithoutExtension(package);
            Try(() =>
            {
                foreach (string language in Languages(package))
                    CheckStory(package, language);
            });

            // The log is heard in the next frame.
            Step();
        }
    }

    private void CheckStory(string package, string language)
    {
        using var provider = new ZipResourceProvider(package, language);
        ResourceProvider.Provider = provider;
        var manifest = ScenarioManifest.Read(ResourceProvider.LoadText("manifest.xml")!);
        var story = new StoryCheck(manifest);
        foreach (ManifestChapter chapter in manifest.Episodes!.SelectMany(episode => episode.Chapters!))
            Try(() => CheckChapter(chapter, story));
    }

    /// <summary>What cannot be read at all is one more mistake.</summary>
    private void Try(Action check)
    {
        try
        {
            check();
        }
        catch (Exception mistake) when (mistake is FormatException or InvalidDataException)
        {
            Tell(mistake.Message);
        }
    }

    /// <summary>The folders with a manifest: that of the package itself, and one for each further language.</summary>
    private static string[] Languages(string package)
    {
        using ZipArchive archive = ZipFile.OpenRead(package);
        return [.. archive.Entries.Where(entry => entry.Name == "manifest.xml").Select(entry => entry.FullName.Split('/')[..^1].FirstOrDefault(""))];
    }

    private void CheckChapter(ManifestChapter chapter, StoryCheck story)
    {
        if (!CanvasManager.Load(chapter.Canvas!))
            throw new InvalidDataException($"{chapter.Canvas}: nothing can stand on this stage.");

        CanvasData layout = CanvasManager.Document!;
        foreach (string asset in layout.Nodes.SelectMany(node => node.GetAssetsList()).Where(asset => !ResourceProvider.Has(asset)))
            Tell($"{chapter.Canvas}: the story has no file {asset}.");

        IReadOnlyList<ScenarioCommand> commands = Read(chapter.Path!);
        Dictionary<string, string> speakers = UIModule.LoadNicknames();
        foreach (string mistake in ChapterCheck.FindMistakes(chapter.Path!, commands, layout, speakers, story))
            Tell(mistake);

        foreach ((string speaker, string name) in speakers.Where(speaker => speaker.Key.StartsWith("[name:", StringComparison.Ordinal) && speaker.Value != speaker.Key))
            Tell($"canvas: the reader is always called {name}, not by the chosen name.");

        foreach (TextCommand text in commands.OfType<TextCommand>().Where(text => !Fits(text.Text.Trim())))
            Tell($"{chapter.Path}:{text.Line}: the text does not fit into two lines.");
    }

    private IReadOnlyList<ScenarioCommand> Read(string script)
    {
        try
        {
            return ScriptParserV1.Parse(ResourceProvider.LoadText(script)!, script, ResourceProvider.LoadTranslation());
        }
        catch (ScriptException mistake)
        {
            Tell(mistake.Message);
            return mistake.Commands;
        }
    }

    private void Tell(string mistake) => mistakes.Add($"{storyName}: {mistake}");

    private static bool Fits(string text)
    {
        var layout = new TextLayout();
        layout.Update(text, new TextStyle { Size = 33 }, Bubble);
        return layout.Size.X <= Bubble.X && layout.Lines.Length <= 2;
    }
}
