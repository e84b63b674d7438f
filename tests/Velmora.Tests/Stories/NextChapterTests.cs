using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.Tests.Stories;

/// <summary>One chapter follows the other, whatever has happened to the files of the second.</summary>
public sealed class NextChapterTests : ServedStoryTest
{
    private const string Package = "story.next";
    private const string Second = "() Two.";

    public NextChapterTests()
        : base(Package, "{}", """{ "id": 81, "products": [{ "key": "boat", "rubies": 3 }] }""", ["() One.", Second, "() Three."])
    {
    }

    private static string FileOfSecond =>
        StoryFiles.AssetPath(Package, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Second))))!;

    [Fact]
    public void A_file_that_was_changed_on_the_disk_is_fetched_anew()
    {
        StartGame();
        ReadTo("One.");
        Assert.Equal(Second, File.ReadAllText(FileOfSecond));

        File.WriteAllText(FileOfSecond, "() Something else.");
        Reader.GoOnUntil(() => StoryReader.Line is not ("" or "One."));
        Assert.Equal("Two.", StoryReader.Line);
    }

    [Fact]
    public void Who_leaves_between_two_chapters_comes_back_there()
    {
        StartGame();
        Reader.GoOnUntil(() => GameManager.FindInstance() is { IsReadingEnd: true });
        StartGame();
        Reader.WaitUntil(() => GameManager.FindInstance() is { IsReadingEnd: true });
        ReadTo("Two.");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_stands_in_a_chapter_that_the_author_takes_away_goes_on_with_the_last_one_that_is_left(bool isServerThere)
    {
        StartGame();
        ReadTo("Three.");
        PlayableStory.Write(Folder, Package, ["() One.", "() The end is near.\n() The end."]);
        if (!isServerThere)
            Server.Kill();

        StartGame();
        ReadTo("The end.", "Read on");
        if (!isServerThere)
            RestartServer();

        // It leads nobody back there.
        StartGame();
        Assert.Equal("The end.", Reader.ReadLine());
        Assert.Equal("2", Read("select chapter from records"));
    }

    [Fact]
    public void Who_is_about_to_begin_a_chapter_that_the_author_takes_away_reads_the_end_as_it_is_now()
    {
        StartGame();
        Reader.GoOnUntil(() => GameManager.FindInstance() is { IsReadingEnd: true });
        PlayableStory.Write(Folder, Package, ["() The end."]);
        ReadTo("The end.");
    }

    [Fact]
    public void Whoever_tries_again_while_the_server_is_away_sees_that_the_game_is_busy_and_hears_the_same_again()
    {
        StartGame();
        Reader.GoOnUntil(() => GameManager.FindInstance() is { IsReadingEnd: true });
        File.Delete(Path.Combine(Folder, "bin", $"{Package}.zip"));
        File.Delete(FileOfSecond);
        Reader.GoOnUntil(() => Scenes.Find<ModalMessage>() is not null);
        ModalMessage first = Scenes.Find<ModalMessage>()!;
        PressWhileServerHangs("ok");
        Assert.Contains(Scenes.FindAll<HXUIModal>(), modal => modal.Name == "ModalWaitingCommon");

        Server.Kill();
        Reader.WaitUntil(() => Scenes.Find<ModalMessage>() is { } next && next != first);
        Assert.Equal(first.Data[ModalMessage.PARAM_TITLE_TEXT], Scenes.Find<ModalMessage>()!.Data[ModalMessage.PARAM_TITLE_TEXT]);
    }

    [Fact]
    public void Whoever_tries_again_while_the_server_is_away_reads_on_when_the_files_of_the_chapter_have_come()
    {
        StartGame();
        Reader.GoOnUntil(() => GameManager.FindInstance() is { IsReadingEnd: true });
        File.Delete(Path.Combine(Folder, "bin", $"{Package}.zip"));
        File.Delete(FileOfSecond);
        Reader.GoOnUntil(() => Scenes.Find<ModalMessage>() is not null);

        // Only one for a later chapter was still on its way.
        Server.Kill();
        File.WriteAllText(FileOfSecond, Second);
        Reader.Press("ok");
        ReadTo("Two.");
    }

    [Theory]
    [InlineData(Second)]
    [InlineData("() Two, mended.")]
    public void Whoever_tries_again_after_the_author_has_mended_the_story_reads_on(string line)
    {
        StartGame();
        Reader.GoOnUntil(() => GameManager.FindInstance() is { IsReadingEnd: true });

        // The packer refuses a story with a broken manifest, and takes its package away.
        File.Delete(Path.Combine(Folder, "bin", $"{Package}.zip"));
        File.Delete(FileOfSecond);
        Reader.GoOnUntil(() => Scenes.Find<ModalMessage>() is not null);
        PlayableStory.Write(Folder, Package, ["() One.", line, "() Three."]);
        Reader.Press("ok");
        ReadTo(line[3..]);
        Assert.NotNull(MasterDataManager.GetLocalProduct(1, "boat"));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    public void A_chapter_whose_number_is_wrong_comes_in_its_place(int number)
    {
        Server.Kill();
        using (ZipArchive package = ZipFile.Open(Path.Combine(Folder, "bin", $"{Package}.zip"), ZipArchiveMode.Update))
        {
            ZipArchiveEntry entry = package.GetEntry("manifest.xml")!;
            using var reader = new StreamReader(entry.Open());
            string manifest = reader.ReadToEnd();
            reader.Dispose();
            entry.Delete();
            using var writer = new StreamWriter(package.CreateEntry("manifest.xml").Open());
            writer.Write(manifest.Replace("<chapter id=\"2\"", $"<chapter id=\"{number}\"", StringComparison.Ordinal));
        }

        RestartServer();
        StartGame();
        ReadTo("Two.");
        ReadTo("Three.");
    }
}
