namespace Velmora.LocalServer.Stories;

/// <summary>All stories of the folder, and the rules for their players.</summary>
internal sealed class Library
{
    private readonly string folder;
    private readonly ServerLog log;
    private Dictionary<string, StoryFile> files = [];
    private string stamp = "";

    public Library(string folder, ServerLog log)
    {
        this.folder = folder;
        this.log = log;
        Refresh();
    }

    public PlayerRules Players { get; private set; } = new();

    /// <summary>The stories on offer, in the order of their numbers.</summary>
    public Story[] Stories { get; private set; } = [];

    public Story? Find(int id) => Array.Find(Stories, story => story.Id == id);

    public Story? Find(string package) => Array.Find(Stories, story => story.Package == package);

    public StoryFile? FindFile(string hash) => files.GetValueOrDefault(hash);

    /// <summary>
    /// Reads again what was built or written since. A story with a mistake stays as it was, for somebody may be playing it; one that was
    /// not there before is left out. The log says why.
    /// </summary>
    public void Refresh()
    {
        string now = Stamp();
        if (now == stamp)
            return;

        stamp = now;
        Players = ReadPlayers();
        Stories = [.. Packages().Select(Open).OfType<Story>().OrderBy(story => story.Id)];
        foreach (IGrouping<int, Story> same in Stories.GroupBy(story => story.Id).Where(same => same.Count() > 1))
            log.Write($"Only the first of these is on offer, for all have the number {same.Key}: {string.Join(", ", same.Select(story => story.Package))}");

        Stories = [.. Stories.DistinctBy(story => story.Id)];
        files = Stories.SelectMany(story => story.Tellings).SelectMany(telling => telling.Files.Prepend(telling.Manifest))
            .DistinctBy(file => file.Hash)
            .ToDictionary(file => file.Hash);
        log.Write($"{Stories.Length} stories: {string.Join(", ", Stories.Select(story => $"{story.Title} ({story.Package})"))}");
    }

    private string[] Packages()
    {
        string packages = Path.Combine(folder, "bin");
        return Directory.Exists(packages) ? Directory.GetFiles(packages, "*.zip") : [];
    }

    private string Stamp() => string.Join('|', Packages().Concat(Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [])
        .Order()
        .Select(file => $"{file} {File.GetLastWriteTimeUtc(file).Ticks}"));

    private PlayerRules ReadPlayers()
    {
        try
        {
            return DataFiles.Read(Path.Combine(folder, "players.json"), DataFiles.Default.PlayerRules);
        }
        catch (InvalidDataException error)
        {
            log.Write($"Players get the usual rules. {error.Message}");
            return new PlayerRules();
        }
    }

    private Story? Open(string package)
    {
        try
        {
            return Story.Open(package);
        }
        catch (Exception error)
        {
            // Whatever is wrong with one story, players can go on with the others.
            Story? before = Array.Find(Stories, story => story.Original.Manifest.Package == package);
            log.Write($"A story {(before is null ? "is left out" : "stays as it was")}. {error.Message}");
            return before;
        }
    }
}
