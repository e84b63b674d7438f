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

    /// <summary>Tells of pictures, sounds and the like that stand for nothing, unless a text of the story names them.</summary>
    private void FindMisplaced(string[] texts, string[] translations)
    {
        string[] common = [.. sources.Keys.Where(name => !translations.Contains(name.Split('/')[0]))];
        foreach ((string name, string file) in sources)
        {
            string language = translations.Contains(name.Split('/')[0]) ? $"{name.Split('/')[0]}/" : "";
            string own = name[language.Length..];
            string? mistake = NameOfCover(own) is { } cover ? sources.ContainsKey(language + cover) ? null : $"the game looks for {cover}, so nobody sees this."
                : language.Length > 0 && own != StoryTexts.FileName && !common.Contains(own) ? FindReplaced(file, own, common)
                : null;
            if (mistake is not null && !Array.Exists(texts, text => text.Contains(own, StringComparison.Ordinal)))
                tell($"{file}: {mistake}");
        }
    }

    /// <summary>What the picture of the title or of an ending is called; none for other files.</summary>
    private static string? NameOfCover(string name) =>
        Cover().Match(name) is not { Success: true } cover ? null
        : cover.Groups["ending"] is { Success: true } ending ? $"endings/{ending.Value}.png"
        : "title.png";

    /// <summary>A language's file replaces one outside. Notes may lie there as well.</summary>
    private static string? FindReplaced(string file, string own, string[] common)
    {
        byte[] content = File.ReadAllBytes(file);
        string suggestion = Suggestion.For(own, common);
        return suggestion.Length > 0 || PictureHead.FindMistake(content) is null || SoundHead.FindMistake(content) is null
            ? $"this replaces nothing, for the story has no {own}.{suggestion}"
            : null;
    }

    [GeneratedRegex(@"^(?:title|endings?/(?<ending>\d+))\.(?:png|jpe?g|bmp|webp|gif)$", RegexOptions.IgnoreCase)]
    private static partial Regex Cover();
}
