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
        string ownersFile = Path.Combine(target, "folders.txt");
        Dictionary<string, string> owners = ReadOwners(ownersFile);

        // Where names have no case, two that differ only in that would be one file.
        Dictionary<string, string> folders = new(StringComparer.OrdinalIgnoreCase);
        List<DataFile> dataFiles = [];
        bool isComplete = true;
        foreach (string folder in FindStories(owners.Keys))
        {
            string? package = null;
            try
            {
                var story = new StoryPackage(Path.Combine(stories, folder), languages, tell);
                if (!folders.TryAdd(story.Name, folder))
                    throw new InvalidDataException(story.AtName($"\"{story.Name}\" is the package of the folder {folders[story.Name]} as well. Give the copy another name."));

                dataFiles.Add(DataFile.Read(Path.Combine(stories, $"{story.Name}.json"), tell));
                package = story.Write(target, dataFiles[^1]);
            }
            catch (Exception mistake) when (mistake is IOException or InvalidDataException or UnauthorizedAccessException)
            {
                // Each line is a mistake of its own.
                Array.ForEach(mistake.Message.Split('\n'), tell);

                // Where the manifest cannot be read, no copy of the story takes its package.
                if (!folders.ContainsValue(folder) && owners.TryGetValue(folder, out string? name))
                    folders.TryAdd(name, folder);

                isComplete &= folders.ContainsValue(folder);
            }

            if (package is not null)
                yield return package;
        }

        File.WriteAllLines(ownersFile, folders.Select(story => $"{story.Key}: {story.Value}"));
        FindSameNumbers(dataFiles);
        DataFile.CheckPlayerRules(Path.Combine(stories, PlayersFile), tell);

        // A story that cannot be read may be the one that a data file belongs to.
        if (isComplete)
            FindLostDataFiles([.. folders.Keys]);
    }

    /// <summary>For each folder the name of the package that it had when the stories were packed last.</summary>
    private static Dictionary<string, string> ReadOwners(string file) => File.Exists(file)
        ? File.ReadLines(file).Select(line => line.Split(": ", 2)).Where(story => story.Length == 2).ToDictionary(story => story[1], story => story[0])
        : [];

    /// <summary>
    /// The folders of all stories. Where one was copied, both have the same package name, and the first one keeps it: that which had it
    /// before, or else the one with the oldest file. A copy that kept all times is the one that was changed since.
    /// </summary>
    private string[] FindStories(IReadOnlyCollection<string> owners) =>
    [
        .. from manifest in Directory.GetFiles(stories, StoryPackage.ManifestName, SearchOption.AllDirectories)
           let path = Path.GetDirectoryName(manifest)!
           let folder = Path.GetRelativePath(stories, path)
           where !StoryPackage.IsPrivate(folder)
           let times = Directory.GetFiles(path, "*", SearchOption.AllDirectories).Select(File.GetLastWriteTimeUtc).ToArray()
           orderby !owners.Contains(folder), times.Min(), times.Max(), folder
           select folder,
    ];

    /// <summary>The codes of the game's languages, which lie beside the stories; none where these lie alone.</summary>
    private string[] ReadLanguages()
    {
        string content = Path.Combine(stories, "..", "content");
        return Directory.Exists(content) ? [.. new Languages(content).All.Select(language => language.IsoName)] : [];
    }

    /// <summary>The server lets the story that was there first keep its number, and its readers their places.</summary>
    private void FindSameNumbers(IEnumerable<DataFile> dataFiles)
    {
        foreach (IGrouping<int, DataFile> same in dataFiles.Where(file => file.Rules is { Id: > 0 }).GroupBy(file => file.Rules!.Id))
        {
            DataFile[] files = [.. Seniority.OldestFirst(same, file => file.Path)];
            foreach (DataFile copy in files[1..])
            {
                tell($"{copy.Path}:{DataFiles.FindLine(copy.Path, depth: 1, "id")}: \"id\": {same.Key} is that of {Path.GetFileName(files[0].Path)} as well. "
                    + "Leave it out of the copy, which gets a number of its own.");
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
