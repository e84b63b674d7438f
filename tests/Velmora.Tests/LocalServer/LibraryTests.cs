using System.IO.Compression;
using System.Security.Cryptography;
using Velmora.LocalServer;
using Velmora.LocalServer.State;
using Velmora.LocalServer.Stories;
using Velmora.Tests.Stories;

namespace Velmora.Tests.LocalServer;

public sealed class LibraryTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-library-");
    private readonly Lazy<Database> database = new(() =>
    {
        var database = Database.OpenInMemory();
        Schema.Update(database);
        return database;
    });

    public void Dispose()
    {
        if (database.IsValueCreated)
            database.Value.Dispose();

        folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("\"chapterBonus\":\n{ \"rubys\": 3 }", ":2: ")]
    [InlineData("\"endings\": [{ \"id\": 1 }]", "title")]
    [InlineData("\"chapterBonus\": { \"rubies\": 1, \"tickets\": 1 }", "both")]
    [InlineData("\"products\": [{ \"key\": \"a\", \"rubies\": 1, \"tickets\": 1 }]", "both")]
    [InlineData("\"products\": [\n{ \"key\": \"a\", \"rubies\": -5 }]", ":2: ", "-5 is below 0.")]
    [InlineData("\"products\": [\n{ \"key\": \"a\", \"price\": 2 }]", ":2: ", "\"price\"")]
    [InlineData("\"players\": 3", "1 or 2")]
    [InlineData("\"page\": \"file:///etc/passwd\"", "page")]
    [InlineData("\"products\": [{ \"key\": \"a\" }, { \"key\": \"a\" }]", "\"a\"")]
    [InlineData("\"products\": null", "products")]
    public void A_mistake_in_a_data_file_is_told_and_costs_its_story_alone(string rules, params string[] told)
    {
        string stories = TestStories.Write(folder.FullName, rules);
        File.Copy(Path.Combine(stories, "bin", "story.test.zip"), Path.Combine(stories, "bin", "story.good.zip"));

        OpenTheGoodOne(stories, ["story.test.json", .. told]);
    }

    [Fact]
    public void So_does_a_package_that_lacks_a_file()
    {
        string stories = TestStories.Write(folder.FullName);
        string package = Path.Combine(stories, "bin", "story.test.zip");
        File.Copy(package, Path.Combine(stories, "bin", "story.good.zip"));
        using (ZipArchive archive = ZipFile.Open(package, ZipArchiveMode.Update))
            archive.GetEntry("script.txt")!.Delete();

        OpenTheGoodOne(stories, "story.test.zip", "script.txt");
    }

    [Fact]
    public void So_does_a_manifest_that_would_take_minutes_to_read()
    {
        string stories = TestStories.Write(folder.FullName);
        string package = Path.Combine(stories, "bin", "story.test.zip");
        File.Copy(package, Path.Combine(stories, "bin", "story.good.zip"));
        using (ZipArchive archive = ZipFile.Open(package, ZipArchiveMode.Update))
        {
            archive.GetEntry("manifest.xml")!.Delete();
            using var manifest = new StreamWriter(archive.CreateEntry("manifest.xml").Open());
            manifest.Write(string.Concat(Enumerable.Repeat("<a>", 200_000)));
        }

        OpenTheGoodOne(stories, "story.test.zip", "nested");
    }

    [Fact]
    public void A_story_that_is_played_outlasts_a_mistake_of_its_author()
    {
        string stories = TestStories.Write(folder.FullName, "\"about\": \"Good.\"");
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        var library = new Library(stories, database, log);
        File.WriteAllText(Path.Combine(stories, "story.test.json"), "{ \"about\": ");
        library.Refresh();
        Assert.Equal("Good.", Assert.Single(library.Stories).Rules.About);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    [InlineData(-1)]
    public void A_copied_data_file_takes_no_readers_place_though_it_may_look_older(int hoursLater)
    {
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        WriteStory("tide", "1");
        var library = new Library(folder.FullName, database, log);

        // The server runs on, and the copy is the first of the two by name.
        WriteStory("kite", "1", hoursLater);
        library.Refresh();
        int number = library.Find("kite")!.Id;
        Assert.NotEqual(1, number);
        Assert.Equal(("tide", 2), (library.Find(1)!.Package, library.Stories.Length));

        // Neither a new server nor a correction gives one of them a place of the other.
        foreach ((string original, string copy) in new[] { ("1", "1"), ("0", "1"), ("1", "0"), ("1", "5") })
        {
            WriteStory("tide", original);
            WriteStory("kite", copy, hoursLater);
            library = new Library(folder.FullName, database, log);
            Assert.Equal((1, number), (library.Find("tide")!.Id, library.Find("kite")!.Id));
        }

        File.Delete(Path.Combine(folder.FullName, "bin/tide.zip"));
        library.Refresh();
        Assert.Equal(number, Assert.Single(library.Stories).Id);
    }

    /// <summary>Before it had these numbers, the server kept places under those of the data files.</summary>
    [Fact]
    public void So_does_a_copy_that_was_there_before_the_server_knew_whose_number_it_is()
    {
        using var log = new ServerLog(Path.Combine(folder.FullName, "log"), showsOnConsole: false);
        WriteStory("story.velmora.lastlamp", "1");
        WriteStory("kite", "1", hoursLater: -1);
        WriteStory("tide", "7");
        WriteStory("moon", "7", hoursLater: 1);
        var library = new Library(folder.FullName, database, log);
        Assert.Equal(("story.velmora.lastlamp", "tide"), (library.Find(1)!.Package, library.Find(7)!.Package));
    }

    [Fact]
    public void No_game_gets_a_damaged_file()
    {
        string package = Path.Combine(TestStories.Write(folder.FullName), "bin", "story.test.zip");

        Assert.Equal(Convert.ToHexStringLower(MD5.HashData("A line.\n"u8)), new StoryFile(package, "script.txt", "abc", 8).Check());
        Assert.Throws<InvalidDataException>(() => new StoryFile(package, "script.txt", new string('0', 64), 8).Check());
    }

    private void WriteStory(string package, string id, int hoursLater = 0)
    {
        PlayableStory.Write(folder.FullName, package, ["() One."]);
        string file = Path.Combine(folder.FullName, $"{package}.json");
        File.WriteAllText(file, $$"""{ "id": {{id}} }""");
        File.SetLastWriteTimeUtc(file, new DateTime(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc).AddHours(hoursLater));
    }

    private void OpenTheGoodOne(string stories, params string[] told)
    {
        string logFile = Path.Combine(folder.FullName, "log");
        using (var log = new ServerLog(logFile, showsOnConsole: false))
            Assert.Equal("story.good.zip", Path.GetFileName(Assert.Single(new Library(stories, database, log).Stories).Original.Manifest.Package));

        Assert.Contains(File.ReadLines(logFile), line => told.All(line.Contains));
    }
}
