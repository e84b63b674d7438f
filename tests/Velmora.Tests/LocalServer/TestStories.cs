using System.IO.Compression;

namespace Velmora.Tests.LocalServer;

/// <summary>A folder of stories with a single one, of two chapters and as little else as possible.</summary>
public static class TestStories
{
    public const string Package = "story.test";
    public const int Id = 7;

    /// <summary>Writes the folder. The rules of the story follow its number in the data file.</summary>
    public static string Write(string folder, string rules = "", string players = "{}")
    {
        Directory.CreateDirectory(Path.Combine(folder, "bin"));
        File.WriteAllText(Path.Combine(folder, "players.json"), players);
        File.WriteAllText(Path.Combine(folder, $"{Package}.json"), $$"""{ "id": {{Id}}, {{rules}} }""");

        using ZipArchive archive = ZipFile.Open(Path.Combine(folder, "bin", $"{Package}.zip"), ZipArchiveMode.Create);
        WriteEntry(archive, "script.txt", "A line.\n");
        WriteEntry(archive, "manifest.xml", $"""
            <manifest name="Test" package="{Package}" version="3" lang="en"><episodes><episode id="1" name="One"><chapters>
              <chapter id="1" path="script.txt"><assets><asset hash="abc" path="script.txt"/></assets></chapter>
              <chapter id="2" path="script.txt"><assets><asset hash="abc" path="script.txt"/></assets></chapter>
            </chapters></episode></episodes></manifest>
            """);
        return folder;
    }

    private static void WriteEntry(ZipArchive archive, string name, string text)
    {
        using var writer = new StreamWriter(archive.CreateEntry(name).Open());
        writer.Write(text);
    }
}
