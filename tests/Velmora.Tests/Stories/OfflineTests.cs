using System.IO.Compression;
using System.Numerics;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Scenario;
using Velmora.Server.Transport;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>The server goes away while somebody reads, and comes back.</summary>
public sealed class OfflineTests : ServedStoryTest
{
    private const string Package = "story.alone";

    private static readonly string[] WaysOn = ["ok", "WayOn", "Continue", "Begin", "Next", "Start", "Solo", "Ok", "Close", "Later"];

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

    private static string Line =>
        GameUIManager.FindInstance() is { LockedNext: false, IsLineNew: false, GameText: { } text } ? text.GetContext() : "";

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
        Wait(() => !IsOffline);
        ReadTo("Two ends.");
        Assert.Equal(("23", "0", "1"), Balance());

        GoOnUntil(() => Read("select open_endings from records") == "2");
        Assert.Equal(("29", "0", "3"), Balance());
    }

    [Fact]
    public void An_ending_and_a_new_beginning_without_the_server_are_both_kept()
    {
        StartGame();
        ReadTo("One.");
        Server.Kill();
        ReadTo("Three.", "Read on");
        GoOnUntil(() => Scenes.Find<EndingRankPageWindow>()?.Title?.Text == "Stayed");
        GoOnUntil(() => Scenes.Find<TitlePageWindow>() is { EndingList.IsActive: true });
        ReadTo("It is cold.");

        RestartServer();
        StartGame();
        Wait(() => Line.Length > 0);
        Assert.Equal("It is cold.", Line);
        Assert.Equal(("2", "1"), (Read("select open_endings from records"), Read("select chapter from records")));
        Assert.Equal(("29", "0", "3"), Balance());
    }

    [Fact]
    public void Nothing_with_a_price_is_given_away_though_nobody_knows_the_price()
    {
        Server.Kill();
        StartGame();
        ReadTo("One.", "Read on");
        GoOnUntil(() => Scenes.FindAll<ChoiceBtnItem>().FirstOrDefault() is { IsFinishAnim: true, ChoiceBtn.IsInteractable: true });
        Tap(StoryReader.Find(Scenes.FindAll<ChoiceBtnItem>().First().ChoiceBtn)!.Value);
        Wait(() => Scenes.Find<ModalMessage>() is not null);
        ReadTo("It is cold.");
    }

    [Fact]
    public void A_server_that_has_lost_its_data_asks_nothing_again_and_hears_of_the_endings()
    {
        StartGame();
        GoOnUntil(() => IsAtTitle);
        string asked = Read("select answers from answered");

        Server.Kill();
        Array.ForEach(Directory.GetFiles(Folder, "server.*"), File.Delete);
        RestartServer();
        StartGame();
        Wait(() => IsAtTitle);
        Assert.Equal(("2", asked), (Read("select open_endings from records"), Read("select answers from answered")));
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
        Wait(() => Title == "Test");
        Press("Language");
        Press("Item00");
        Press("ok");
        Wait(() => Title == "試し");

        // Of rows with the same name it is the last.
        void Press(string name)
        {
            Wait(() => Find() is not null);
            Tap(Find()!.Value);

            Vector2? Find() => Scenes.FindAll<Button>().Where(button => button.Name == name).Select(StoryReader.Find).LastOrDefault(place => place is not null);
        }
    }

    private void ReadTo(string line, string? wish = null) => GoOnUntil(() => Line == line, wish);

    /// <summary>Does what the screen asks for. Where a dialog offers the wish, it is that.</summary>
    private void GoOnUntil(Func<bool> isThere, string? wish = null)
    {
        while (!isThere())
        {
            Wait(() => FindTarget(wish) is not null || isThere());
            if (!isThere() && FindTarget(wish) is { } point)
                Tap(point);
        }
    }

    /// <summary>Lets the game run. The server answers in real time.</summary>
    private void Wait(Func<bool> isThere)
    {
        for (int waits = 0; !isThere(); waits++)
        {
            Assert.True(waits < 3000, $"Nothing more happens after \"{Line}\".");
            Thread.Sleep(1);
            Step(0.1f);
        }
    }

    private static Vector2? FindTarget(string? wish)
    {
        Button[] buttons = [.. Scenes.FindAll<Button>().Where(button => StoryReader.Find(button) is not null)];
        Button? way = Array.Find(buttons, button => wish is not null && button.SceneObject.GetComponentBelow<Label>()?.Text == wish)
            ?? WaysOn.Select(name => Array.Find(buttons, button => button.Name == name)).FirstOrDefault(button => button is not null);
        if (way is not null)
            return StoryReader.Find(way);

        if (Scenes.FindAll<ChoiceBtnItem>().ToArray() is { Length: > 0 } options)
            return Array.TrueForAll(options, option => option.IsFinishAnim) ? StoryReader.Find(options[^1].ChoiceBtn) : null;

        return Line.Length > 0 && GameManager.Instance.ActiveThread is { STATUS: CommandThread.COMMAND_STATUS.WAITING }
            ? Screen.Size * new Vector2(0.5f, 0.6f)
            : null;
    }

    private (string Rubies, string Owned, string Bonuses) Balance() =>
        (Read("select rubies from accounts"), Read("select count(*) from owned"), Read("select count(*) from bonuses"));
}
