using System.Text.Json;
using Velmora.Engine.Templates;

namespace Velmora.Tools.StoryPackages;

/// <summary>
/// The folder of all stories. One that the game could not read is refused, and the others are packed nevertheless.
/// </summary>
internal sealed class StoryFolder(string stories, Action<string> tell)
{
    /// <summary>Writes the packages into a folder, and tells where they are.</summary>
    public IEnumerable<string> Pack(string target)
    {
        string[] languages = ReadLanguages();
        Dictionary<string, string> manifests = new(StringComparer.Ordinal);
        bool isComplete = true;
        foreach (string manifest in Directory.GetFiles(stories, StoryPackage.ManifestName, SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            string? package = null;
            try
            {
                var story = new StoryPackage(Path.GetDirectoryName(manifest)!, languages, tell);
                if (!manifests.TryAdd(story.Name, manifest))
                    throw new InvalidDataException($"{manifest}: the package name \"{story.Name}\" is that of {manifests[story.Name]}.");

                package = story.Write(target, DataFile.Read(Path.Combine(stories, $"{story.Name}.json")));
            }
            catch (Exception mistake) when (mistake is IOException or InvalidDataException or UnauthorizedAccessException)
            {
                // Each line is a mistake of its own.
                Array.ForEach(mistake.Message.Split('\n'), tell);
                isComplete &= manifests.ContainsValue(manifest);
            }

            if (package is not null)
                yield return package;
        }

        // A story that cannot be read may be the one that a data file belongs to.
        if (isComplete)
            FindLostDataFiles(manifests.Keys);
    }

    /// <summary>The codes of the game's languages, which lie beside the stories; none where these lie alone.</summary>
    private string[] ReadLanguages()
    {
        string file = Path.Combine(stories, "../content/Languages/languages.json");
        if (!File.Exists(file))
            return [];

        using JsonDocument list = DataFile.ReadList(file);
        return [.. list.RootElement.EnumerateArray().Select(language => language.GetProperty("IsoName").GetString()!)];
    }

    private void FindLostDataFiles(IReadOnlyCollection<string> packages)
    {
        foreach (string file in Directory.GetFiles(stories, "*.json").Order(StringComparer.Ordinal))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            if (name != "players" && !packages.Contains(name))
                tell($"{file}: no story has the package name \"{name}\", so nobody reads this.{Suggestion.For(name, packages)}");
        }
    }
}
