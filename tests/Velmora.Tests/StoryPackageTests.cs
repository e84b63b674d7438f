using System.Numerics;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Engine.Tests;
using Velmora.Engine.Text;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Parsing;
using Velmora.Stage.Layout;

namespace Velmora.Tests;

/// <summary>Reads every story that the build packed, so that a wrong name is found before a reader misses what it stands for.</summary>
public sealed class StoryPackageTests : EngineTest
{
    /// <summary>What a bubble has room for.</summary>
    private static readonly Vector2 Bubble = new(640, 92);

    private readonly List<string> mistakes = [];

    [Fact]
    public void Stories_have_all_that_they_ask_for_and_lines_that_fit()
    {
        string[] packages = Directory.GetFiles(Path.Combine(Resources.Folder, "../stories/bin"), "*.zip");
        Assert.NotEmpty(packages);

        foreach (string package in packages)
        {
            using var provider = new ZipResourceProvider(package);
            ResourceProvider.Provider = provider;
            var manifest = XmlFileSerializer.FromXmlText<ScenarioManifest>(ResourceProvider.LoadText("manifest.xml")!)!;
            foreach (ManifestChapter chapter in manifest.Episodes!.SelectMany(episode => episode.Chapters!))
                CheckChapter(chapter);
        }

        Assert.True(mistakes.Count == 0, string.Join('\n', mistakes));
    }

    private void CheckChapter(ManifestChapter chapter)
    {
        var layout = new CanvasData();
        Assert.True(layout.Load(chapter.Canvas!));
        foreach (string? asset in layout.Nodes.SelectMany(node => node.GetAssetsList()))
            NeedFile(chapter.Canvas!, asset);

        foreach (ScenarioCommand command in ScriptParserV1.Parse(ResourceProvider.LoadText(chapter.Path!)!))
        {
            string place = $"{chapter.Path}, command {command.Id} ({command})";
            switch (command)
            {
                case FunctionCommand { Name: "bgm" or "ambient" or "se" or "voice", Arguments: [{ Length: > 0 } sound, ..] }:
                    NeedFile(place, sound);
                    break;
                case FunctionCommand { Name: "canvas_animation", Arguments: [_, var animation, ..] }:
                    NeedFile(place, animation);
                    break;
                case FunctionCommand { Name: "background", Arguments: [{ Length: > 0 } node, ..] }:
                    NeedNode(place, layout, node);
                    break;
                case FunctionCommand { Name: "canvas_add", Arguments: [_, var node, ..] }:
                    NeedNode(place, layout, node);
                    break;
                case TagCommand tag:
                    CheckFigure(place, layout, tag);
                    break;
                case TextCommand text:
                    CheckFit(place, text.Text.Trim());
                    break;
            }
        }
    }

    private void CheckFigure(string place, CanvasData layout, TagCommand tag)
    {
        NeedNode(place, layout, tag.Name);
        if (tag is { Rest: "speak", Arguments: [var lips, ..] })
            NeedFile(place, lips);

        OrderedDictionary<string, List<string>> looks = layout.GetNode(tag.Name)?.GetVars() ?? [];
        IEnumerable<string> wishes = tag switch
        {
            { Rest: "enter" or "change_parts" } => tag.Arguments,
            { Rest: "change_expression", Arguments: [var expression] } => [$"expression:{expression}"],
            { Rest: "change_outfit", Arguments: [var style] } => [$"style:{style}"],
            _ => [],
        };
        foreach (string[] wish in wishes.Select(wish => wish.Split(':')))
        {
            if (wish is ["posID", var location])
                NeedNode(place, layout, location);
            else if (wish is [var look, var value] && !(looks.GetValueOrDefault(look)?.Contains(value) ?? false))
                mistakes.Add($"{place}: {tag.Name} has no {look} \"{value}\"");
        }
    }

    private void CheckFit(string place, string text)
    {
        var layout = new TextLayout();
        layout.Update(text, new TextStyle { Size = 33 }, Bubble);
        if (layout.Size.X > Bubble.X || layout.Lines.Length > 2)
            mistakes.Add($"{place}: the text does not fit into two lines");
    }

    private void NeedFile(string place, string? name)
    {
        if (ResourceProvider.LoadBytes(name) is null)
            mistakes.Add($"{place}: the story has no file {name}");
    }

    private void NeedNode(string place, CanvasData layout, string name)
    {
        if (layout.GetNode(name) is null)
            mistakes.Add($"{place}: the stage has no {name}");
    }
}
