using Velmora.Engine.Templates;
using Velmora.LocalServer.Stories;

namespace Velmora.Tools.StoryPackages;

/// <summary>
/// The folder of all stories. One that the game could not read is refused, and the others are packed nevertheless.
/// </summary>
internal sealed class StoryFolder(string stories, Action<string> tell)
{
    private const string PlayersFile = "players.json";

    /// <summary>Writes the packages into a folder, and tells where they are.</summary>
    public IEnumerable<string> Pack(string target)
    {
        string[] languages = ReadLanguages();
        Dictionary<string, string> manifests = new(StringComparer.Ordinal);
        List<DataFile> dataFiles = [];
        bool isComplete = true;
        foreach (string manifest in FindManifests(target))
        {
            string? package = null;
            try
            {
                string folder = Path.GetDirectoryName(manifest)!;
                var story = new StoryPackage(folder, languages, tell);
                if (!manifests.TryAdd(story.Name, manifest))
                    throw new InvalidDataException(story.AtName($"\"{story.Name}\" is the package of {manifests[story.Name]}. Give this story another name."));

                dataFiles.Add(DataFile.Read(Path.Combine(stories, $"{story.Name}.json"), tell));
                package = story.Write(target, dataFiles[^1], Path.GetRelativePath(stories, folder));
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

        FindSameNumbers(dataFiles);
        DataFile.CheckPlayerRules(Path.Combine(stories, PlayersFile), tell);

        // A story that cannot be read may be the one that a data file belongs to.
        if (isComplete)
            FindLostDataFiles(manifests.Keys);
    }

    /// <summary>
    /// The manifests of all stories. Where a folder was copied, both have the same package name, and the first one keeps it: that of which
    /// there is a package already, or else the one with the oldest file. A copy that kept all times is the one that was changed since.
    /// </summary>
    private IEnumerable<string> FindManifests(string target)
    {
        HashSet<string> packed = [.. Directory.GetFiles(target, "*.zip").Select(StoryPackage.ReadFolder).OfType<string>()];
        return
        [
            .. from manifest in Directory.GetFiles(stories, StoryPackage.ManifestName, SearchOption.AllDirectories)
               let folder = Path.GetDirectoryName(manifest)!
               let times = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Select(File.GetLastWriteTimeUtc).ToArray()
               orderby !packed.Contains(Path.GetRelativePath(stories, folder)), times.Min(), times.Max(), manifest
               select manifest,
        ];
    }

    /// <summary>The codes of the game's languages, which lie beside the stories; none where these lie alone.</summary>
    private string[] ReadLanguages()
    {
        string content = Path.Combine(stories, "..", "content");
        return Directory.Exists(content) ? [.. new Languages(content).All.Select(language => language.IsoName)] : [];
    }

    /// <summary>The server lets the older story keep its number, and its readers their places.</summary>
    private void FindSameNumbers(IEnumerable<DataFile> dataFiles)
    {
        foreach (IGrouping<int, DataFile> same in dataFiles.Where(file => file.Rules is { Id: > 0 }).GroupBy(file => file.Rules!.Id))
        {
            DataFile[] files = [.. Seniority.OldestFirst(same, file => file.Path)];
            foreach (DataFile copy in files[1..])
            {
                tell($"{copy.Path}:{copy.FindLineOfId()}: \"id\": {same.Key} belongs to {Path.GetFileName(files[0].Path)}. "
                    + "Leave it out: each story gets a number of its own.");
            }
        }
    }

    private void FindLostDataFiles(IReadOnlyCollection<string> packages)
    {
        foreach (string file in Directory.GetFiles(stories, "*.json").Order(StringComparer.Ordinal))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            if (Path.GetFileName(file) != PlayersFile && !packages.Contains(name))
                tell($"{file}: no story has the package name \"{name}\", so nobody reads this.{Suggestion.For(name, packages)}");
        }
    }
}
