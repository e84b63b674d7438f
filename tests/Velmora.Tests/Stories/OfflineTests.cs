using System.IO.Compression;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Server.Transport;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Game.Choice;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>The server goes away while somebody reads, and comes back.</summary>
public sealed class OfflineTests : ServedStoryTest
{
    private const string Package = "story.alone";

    private static readonly string[] Chapters =
    [
        """
        () One.
        choice
        {
        Buy the lamp @if(lamp)
        {
        () It is warm.
        }
        Walk on
        {
        () It is cold.
        }
        }
        () One ends.
        """,
        """
        () Two.
        () Two ends.
        """,
        """
        set_expression(CFLG_ending = 2)
        () Three.
        """,
    ];

    public OfflineTests()
        : base(
            Package,
            """
            { "start": { "rubies": 20 }, "questionnaires": [{ "id": 1, "pages": [{ "question": "Why?", "options": ["So", "Or so"] }] }] }
            """,
            """
            {
              "id": 78, "chapterBonus": { "rubies": 3 }, "products": [{ "key": "lamp", "rubies": 7 }],
              "endings": [{ "id": 1, "title": "Gone" }, { "id": 2, "title": "Stayed" }]
            }
            """,
            Chapters)
    {
    }

    private static bool IsAtTitle => Scenes.FindObject("TitlePage") is not null;

    private static string? Title => Scenes.Find<StoryCover>()?.Title?.Text;

    private static bool IsOffline => NetworkManager.Instance.IsOffline;

    [Fact]
    public void What_is_read_without_the_server_counts_when_it_is_back()
    {
        StartGame();
        ReadTo("One.");

        // This story never says the player's name, so nobody was asked for one.
        Assert.Equal("", UserDataManager.Instance.UserLocal.DefaultName);
        Server.Kill();
        ReadTo("Two.", "Read on");
        Assert.True(IsOffline);

        StartGame();
        ReadTo("Two.", "Read on");
        RestartServer();
        Reader.WaitUntil(() => !IsOffline);
        ReadTo("Two ends.");
        Assert.Equal(("23", "0", "1"), Balance());

        Reader.GoOnUntil(() => Read("select open_endings from records") == "2");
        Assert.Equal(("29", "0", "3"), Balance());
    }

    [Fact]
    public void An_ending_and_a_new_beginning_without_the_server_are_both_kept()
    {
        StartGame();
        ReadTo("One.");
        Server.Kill();
        ReadTo("Three.", "Read on");
        Reader.GoOnUntil(() => Scenes.Find<EndingRankPageWindow>()?.Title?.Text == "Stayed");
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is { EndingList.IsActive: true });
        ReadTo("It is cold.");

        RestartServer();
        StartGame();
        Assert.Equal("It is cold.", Reader.ReadLine());
        Assert.Equal(("2", "1"), (Read("select open_endings from records"), Read("select chapter from records")));
        Assert.Equal(("29", "0", "3"), Balance());
    }

    [Fact]
    public void A_server_that_dies_behind_the_last_line_keeps_nobody_from_the_ending_and_the_title()
    {
        StartGame();
        ReadTo("Three.");
        Server.Kill();
        Reader.GoOnUntil(() => Scenes.Find<EndingRankPageWindow>()?.Title?.Text == "Stayed", "Read on");
        Reader.GoOnUntil(() => IsAtTitle);
    }

    [Theory]
    [InlineData("Continue")]
    [InlineData("BeginAgain", "ok")]
    public void Who_finds_the_package_damaged_without_the_server_can_try_again(params string[] way)
    {
        StartGame();
        ReadTo("One.");
        GameManager.Instance.BackToHome();
        Reader.WaitUntil(() => IsAtTitle);

        string package = Path.Combine(Folder, "bin", $"{Package}.zip");
        byte[] whole = File.ReadAllBytes(package);
        File.WriteAllBytes(package, whole[..^60]);
        Server.Kill();
        Array.ForEach(way, Reader.Press);
        Answer("Read on", "cancel");
        Answer(Package, "ok");

        File.WriteAllBytes(package, whole);
        Array.ForEach(way, Reader.Press);
        Assert.Equal("One.", Reader.ReadLine());

        void Answer(string text, string button)
        {
            Reader.WaitUntil(() => Scenes.FindAll<Label>().Any(label => label.Text.Contains(text)));
            Reader.Press(button);
        }
    }

    [Fact]
    public void Nothing_with_a_price_is_given_away_though_nobody_knows_the_price()
    {
        Server.Kill();
        StartGame();
        ReadTo("One.", "Read on");
        Reader.GoOnUntil(() => Scenes.FindAll<ChoiceBtnItem>().FirstOrDefault() is { IsFinishAnim: true, ChoiceBtn.IsInteractable: true });
        Tap(StoryReader.Find(Scenes.FindAll<ChoiceBtnItem>().First().ChoiceBtn)!.Value);
        Reader.WaitUntil(() => Scenes.Find<ModalMessage>() is not null);
        ReadTo("It is cold.");
    }

    [Fact]
    public void A_server_that_has_lost_its_data_asks_nothing_again_and_hears_of_the_endings()
    {
        StartGame();
        Reader.GoOnUntil(() => IsAtTitle);
        string asked = Read("select answers from answered");

        LoseServerData();
        RestartServer();
        StartGame();
        Reader.WaitUntil(() => IsAtTitle);
        Assert.Equal(("2", asked), (Read("select open_endings from records"), Read("select answers from answered")));
    }

    [Fact]
    public void A_server_that_has_lost_its_data_throws_no_reader_back()
    {
        StartGame();
        ReadTo("Two ends.");
        LoseServerData();
        RestartServer();

        StartGame();
        Assert.Equal("Two ends.", Reader.ReadLine());
        Assert.Equal("2", Read("select chapter from records"));
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_server_that_has_another_number_for_the_story_now_throws_no_reader_back(bool isGameRunning, bool wasSignedIn)
    {
        StartGame();
        ReadTo("One.");
        Server.Kill();
        if (!wasSignedIn)
            StartGame();

        ReadTo("Two.", "Read on");
        LoseServerData();
        File.WriteAllText(Path.Combine(Folder, $"{Package}.json"), """{ "id": 79 }""");
        RestartServer();
        if (isGameRunning)
            Reader.WaitUntil(() => NetworkManager.Instance.State is ServerState.HasToAsk or ServerState.SignedIn);
        else
            StartGame();

        Assert.Equal("Two.", Reader.ReadLine());
        ReadTo("Three.");
        Assert.Equal(("79", "3"), (Read("select story from plays"), Read("select chapter from records")));
    }

    [Fact]
    public void The_title_page_names_the_story_in_the_language_that_the_player_changes_to()
    {
        Server.Kill();
        using (ZipArchive package = ZipFile.Open(Path.Combine(Folder, "bin", $"{Package}.zip"), ZipArchiveMode.Update))
        {
            using var original = new StreamReader(package.GetEntry("manifest.xml")!.Open());
            using var translated = new StreamWriter(package.CreateEntry("ja/manifest.xml").Open());
            translated.Write(original.ReadToEnd().Replace("name=\"Test\" package", "name=\"試し\" lang=\"ja\" package", StringComparison.Ordinal));
        }

        RestartServer();
        StartGame();
        ReadTo("One.");
        GameManager.Instance.BackToHome();
        Reader.WaitUntil(() => Title == "Test");
        Reader.ChangeLanguage("日本語");
        Reader.WaitUntil(() => Title == "試し");

        // Without the server, which hears of it when it is back.
        Server.Kill();
        AppManager.Instance.LeaveServer();
        Reader.ChangeLanguage("English");
        Reader.WaitUntil(() => Title == "Test");
        Assert.Equal("2", Read("select language from accounts"));
        RestartServer();
        Reader.WaitUntil(() => !IsOffline);
        Assert.Equal(("1", "en"), (Read("select language from accounts"), MasterDataManager.LanguageCode));
    }

    /// <summary>Ends the server, should it still run, and deletes all that it knew.</summary>
    private void LoseServerData()
    {
        Server.Kill();
        Array.ForEach(Directory.GetFiles(Folder, "server*"), File.Delete);
    }

    private (string Rubies, string Owned, string Bonuses) Balance() =>
        (Read("select rubies from accounts"), Read("select count(*) from owned"), Read("select count(*) from bonuses"));
}
