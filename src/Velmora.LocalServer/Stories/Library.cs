using Velmora.LocalServer.State;

namespace Velmora.LocalServer.Stories;

/// <summary>All stories of the folder, and the rules for their players.</summary>
internal sealed class Library
{
    private readonly string folder;
    private readonly Lazy<Database> database;
    private readonly ServerLog log;
    private Dictionary<string, StoryFile> files = [];
    private string stamp = "";

    /// <param name="folder">The stories.</param>
    /// <param name="database">Knows the numbers of the stories. It may still be opened while their packages are read.</param>
    /// <param name="log">Hears why a story is left out.</param>
    public Library(string folder, Lazy<Database> database, ServerLog log)
    {
        this.folder = folder;
        this.database = database;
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

        Players = ReadPlayers();
        Story[] found = [.. Packages().Select(Open).OfType<Story>()];

        // A package that was copied as it is has the old name inside.
        found = [.. found.OrderBy(story => story.Package != Path.GetFileNameWithoutExtension(story.DataFile)).DistinctBy(story => story.Package)];
        GiveNumbers(found);
        Stories = [.. found.OrderBy(story => story.Id)];
        files = Stories.SelectMany(story => story.Tellings).SelectMany(telling => telling.Files.Prepend(telling.Manifest))
            .DistinctBy(file => file.Hash)
            .ToDictionary(file => file.Hash);
        stamp = now;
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
            return DataFiles.Read<PlayerRules>(Path.Combine(folder, "players.json"));
        }
        catch (InvalidDataException error)
        {
            log.Write($"Players get the usual rules. {error.Message}");
            return new PlayerRules();
        }
    }

    private void GiveNumbers(Story[] stories)
    {
        var numbers = new StoryNumbers(database.Value);
        lock (database.Value.Gate)
        {
            foreach (Story story in Seniority.OldestFirst(stories, story => story.DataFile))
            {
                story.Id = numbers.Give(story.Package, story.Rules.Id);
                if (story.Rules.Id > 0 && story.Rules.Id != story.Id)
                    log.Write($"{story.DataFile}: the \"id\" does not count, for {story.Package} has the number {story.Id} here.");
            }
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
