using Velmora.LocalServer;
using Velmora.LocalServer.Stories;

namespace Velmora.Tests.LocalServer;

public sealed class LibraryTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora-library-");

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData("\"chapterBonus\":\n{ \"rubys\": 3 }", "line 2")]
    [InlineData("\"endings\": [{ \"id\": 1 }]", "title")]
    [InlineData("\"chapterBonus\": { \"rubies\": 1, \"tickets\": 1 }", "both")]
    [InlineData("\"page\": \"file:///etc/passwd\"", "page")]
    [InlineData("\"products\": [{ \"key\": \"a\" }, { \"key\": \"a\" }]", "\"a\"")]
    public void A_mistake_in_a_data_file_is_told_and_costs_its_story_alone(string rules, string told)
    {
        string stories = TestStories.Write(folder.FullName, rules);
        File.Copy(Path.Combine(stories, "bin", "story.test.zip"), Path.Combine(stories, "bin", "story.good.zip"));

        string logFile = Path.Combine(folder.FullName, "log");
        using (var log = new ServerLog(logFile, showsOnConsole: false))
            Assert.Equal("story.good.zip", Path.GetFileName(Assert.Single(new Library(stories, log).Stories).Original.Manifest.Package));

        Assert.Contains(File.ReadLines(logFile), line => line.Contains("story.test.json") && line.Contains(told));
    }
}
