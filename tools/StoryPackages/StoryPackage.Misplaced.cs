using System.Text.RegularExpressions;
using System.Xml.Linq;
using Velmora.Engine.Drawing;
using Velmora.Engine.Sound.Decoding;
using Velmora.Engine.Templates;
using Velmora.Wire;

namespace Velmora.Tools.StoryPackages;

// Files that lie where the game does not look for them, or are called otherwise.
internal sealed partial class StoryPackage
{
    /// <summary>Only the data file makes a story one for two, and it is easily forgotten.</summary>
    private void CheckPlayers(DataFile data, string[] texts)
    {
        if (sources.TryGetValue(Path.GetFileName(data.Path), out string? misplaced))
        {
            tell($"{misplaced}: nobody reads a data file here. Its place is beside the story's folder: {data.Path}");
            return;
        }

        XElement[] figures = [.. Manifest.Root!.Elements("characters").Elements()];
        bool isMeantForTwo = figures.Count(figure => sources.ContainsKey(PictureOf(figure))) > 1
            || Array.Exists(texts, text => text.Split('\n').Any(line => line.TrimStart().StartsWith("wait_sync", StringComparison.Ordinal)));
        if (isMeantForTwo && data.Rules is not null)
        {
            tell(At(
                figures.FirstOrDefault() ?? Manifest.Root,
                $"this is written for two players, but one plays it alone. For two, {data.Path} has to say {{ \"players\": 2 }}."));
        }
    }

    /// <summary>
    /// Tells of pictures, sounds and the like that stand for nothing, unless a text of the story names them. What it takes over from another
    /// story has its place there.
    /// </summary>
    private void FindMisplaced(string[] texts, string[] translations)
    {
        string[] common = [.. sources.Keys.Where(name => !translations.Contains(name.Split('/')[0]))];
        foreach ((string name, string file) in sources.Where(source => source.Value.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal)))
        {
            string language = translations.Contains(name.Split('/')[0]) ? $"{name.Split('/')[0]}/" : "";
            string own = name[language.Length..];
            if (NameOfCover(own) is { } cover)
            {
                if (!sources.ContainsKey(language + cover) && !IsNamed(own))
                    tell($"{file}: the game looks for {cover}, so nobody sees this.");
            }
            else if (language.Length > 0 && own != StoryTexts.FileName && !common.Contains(own) && !IsNamed(NameInStage(own)))
            {
                TellReplacesNothing(file, own, common);
            }
        }

        bool IsNamed(string called) => Array.Exists(texts, text => text.Contains(called, StringComparison.Ordinal));
    }

    /// <summary>A stage names what it includes without the folder, and a figure by its skeleton.</summary>
    private static string NameInStage(string name) => Path.GetFileName(name).Replace("_tex.json", "_ske.json", StringComparison.Ordinal);

    /// <summary>What the picture of the title or of an ending is called; none for other files.</summary>
    private static string? NameOfCover(string name) =>
        Cover().Match(name) is not { Success: true } cover ? null
        : cover.Groups["ending"] is { Success: true } ending ? $"endings/{ending.Value}.png"
        : "title.png";

    /// <summary>A language's file replaces one outside. Notes may lie there as well.</summary>
    private void TellReplacesNothing(string file, string own, string[] common)
    {
        byte[] content = File.ReadAllBytes(file);
        string suggestion = Suggestion.For(own, common);
        if (suggestion.Length > 0 || PictureHead.FindMistake(content) is null || SoundHead.FindMistake(content) is null)
            tell($"{file}: this replaces nothing, for the story has no {own}.{suggestion}");
    }

    [GeneratedRegex(@"^(?:title|endings?/(?<ending>\d+))\.(?:png|jpe?g|bmp|webp|gif)$", RegexOptions.IgnoreCase)]
    private static partial Regex Cover();
}
