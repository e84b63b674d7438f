using System.Text;
using Velmora.Core.Configuration;
using Velmora.Data.Resources;
using Velmora.Data.User;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Scenario;
using Velmora.Stage;
using Velmora.Tests.Stage;
using Velmora.UI.Game;
using Velmora.UI.Game.Text;

namespace Velmora.Tests.Stories;

public sealed class PackageTests : PlayTest
{
    private static string? Line => GameUIManager.FindInstance()?.GameText?.GetContext();

    [Fact]
    public void One_chapter_follows_the_other_and_then_comes_the_title()
    {
        WriteStory(
            "() One.\nset_expression(EFLG_a = 1)\nset_expression(b = 1)\n() Two.",
            "if(exp:b==1)\n{\n() What a chapter notes is gone after it.\n}\nif(exp:EFLG_a==1)\n{\n() Three.\n}");
        OpenTitle();

        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Three."));
        Reader.Press("Begin");
        Assert.Equal([": One.", ": Two.", ": Three."], Reader.Read);
    }

    [Fact]
    public void Who_leaves_comes_back_to_the_same_line()
    {
        WriteStory("() One.", "background(pier)\n(keeper) Two.\n() Three.\n() Four.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains("Orrin: Two."));
        Steps(10);

        Reader.Press("Menu");
        Reader.Press("Leave");
        Reader.Press("ok");
        Reader.Press("Continue");
        Reader.ReadUntil(() => Reader.Read.Contains(": Four."));

        Assert.Equal([": One.", "Orrin: Two.", ": Three.", ": Four."], Reader.Read);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text == "Orrin");
    }

    [Fact]
    public void Who_changes_the_language_reads_on_at_the_same_line()
    {
        Files["ja/texts.txt"] = Encoding.UTF8.GetBytes("""
            Orrin
                オリン
            (keeper) Two.
                [name:reader]です。
            Go¥nhome
                帰る
            """);
        WriteStory("(keeper) One.\n(keeper) Two.\n() Three.\nchoice\n{\nGo\\nhome\n}");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains("Orrin: Two."));
        Steps(10);

        Reader.Press("Menu");
        Reader.Press("Leave");
        Reader.Press("ok");
        (UserDataManager.Instance.UserLocal.LangCode, UserDataManager.Instance.UserLocal.DefaultName) = ("ja", "Mira");
        Reader.Press("Continue");
        Reader.ReadUntil(() => Reader.Read.Count == 4);

        Assert.Equal([": Three.", "> 帰る"], Reader.Read[^2..]);
        Assert.Contains(Scenes.FindAll<Label>(), label => label.Text == "ミラです。");
        Assert.Contains(Logged, message => message.StartsWith("chapter1.txt:3:") && message.Contains("() Three."));
    }

    [Fact]
    public void Taps_do_nothing_while_the_curtain_closes_even_when_it_had_only_begun_to_open()
    {
        WriteStory("() One.\n() Two.");
        OpenTitle();
        Reader.Press("Begin");
        StepUntil(() => GameManager.Instance.ActiveThread is { STATUS: CommandThread.COMMAND_STATUS.WAITING });
        Steps(10);
        GameManager.Instance.BackToHome();
        Steps(2);
        Tap(Screen.Size / 2);
        Assert.Equal(1, GameManager.Instance.ActiveThread!.CommandId);
    }

    [Fact]
    public void A_message_that_comes_while_the_curtain_closes_waits_for_the_next_scene()
    {
        bool isRead = false;
        WriteStory("() One.\n() Two.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Count == 1);
        Reader.Press("Menu");
        Reader.Press("Leave");
        Reader.Press("ok");
        Reader.ReadUntil(() => GlobalSceneManager.IsCurtainClosing);
        GlobalSceneManager.ShowMessageModal("The tide is out.", "", () => isRead = true);
        Reader.Press("ok");
        Steps(30);
        Assert.True(isRead);
        Reader.Press("Continue");
    }

    [Fact]
    public void Taps_do_nothing_while_a_fade_of_the_story_itself_opens_the_curtain()
    {
        WriteStory("fadein\n() One.\n() Two.");
        OpenTitle();
        Reader.Press("Begin");
        StepUntil(() => GameManager.Instance.ActiveThread is { STATUS: CommandThread.COMMAND_STATUS.WAITING });
        Steps(4);
        Tap(Screen.Size / 2);
        Assert.Equal(2, GameManager.Instance.ActiveThread!.CommandId);
    }

    [Fact]
    public void Who_comes_back_finds_every_line_once()
    {
        WriteStory("popup(title:Tide, content:It rises at six.)\n() One.\n() Two.\n() Three.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Two."));
        Steps(10);

        Reader.Press("Menu");
        Reader.Press("Leave");
        Reader.Press("ok");
        Reader.Press("Continue");
        Steps(60);

        Assert.Equal(["One.", "Two.", "Three."], Scenes.FindAll<GameTextScrollerItemUI>().Select(line => line.GetContext().Trim()));
    }

    [Fact]
    public void A_story_that_goes_on_by_itself_does_so_into_the_next_chapter()
    {
        WriteStory("() One.\n() Two.", "() Three.\nset_expression(EFLG_end = 1)\n() Four.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.Press("Play");

        for (int i = 0; i < 2000 && !GameManager.Instance.GetScenarioFlag("EFLG_end==1"); i++)
            Step();

        Assert.Empty(Reader.Read);
        Assert.Equal(2, GameManager.Instance.LoadedSaveData?.ChapterId);
    }

    [Fact]
    public void A_story_that_goes_by_itself_waits_behind_a_message()
    {
        WriteStory("() One.\n() Two.\n() Three.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.Press("Play");
        Steps(60);
        Assert.Equal("One.", Line);

        GlobalSceneManager.ShowMessageModal("The game could not be saved.", "", null);
        Steps(1000);
        Assert.Equal("One.", Line);

        Reader.Press("ok");
        Steps(300);
        Assert.NotEqual("One.", Line);
    }

    [Theory]
    [InlineData("Menu", "Leave", "ok", "BeginAgain", "ok")]
    [InlineData("Menu", "Restart", "ok")]
    public void Who_begins_again_is_asked_first(params string[] way)
    {
        WriteStory("set_expression(EFLG_a++)\n() One.\nif(exp:EFLG_a==1)\n{\n() Two.\n}\n() Three.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Count == 2);
        foreach (string button in way)
            Reader.Press(button);

        Reader.ReadUntil(() => Reader.Read.Count == 4);
        Assert.Equal([": One.", ": Two.", ": One.", ": Two."], Reader.Read);
    }

    [Fact]
    public void A_newer_edition_begins_the_chapter_again_as_it_was()
    {
        WriteStory("() One.\nset_expression(EFLG_a++)", "set_expression(EFLG_a++)\n() Two.\n() Three.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Two."));

        StartNewEdition("", "() New.\nset_expression(EFLG_a++)\n() Two.\n() Three.\nif(exp:EFLG_a==2)\n{\n() Four.\n}");
        Reader.Press("Continue");
        Reader.ReadUntil(() => Reader.Read.Contains(": Four."));

        Assert.Equal([": New.", ": Two.", ": Three.", ": Four."], Reader.Read[^4..]);
    }

    [Fact]
    public void A_newer_edition_goes_on_where_the_story_ended()
    {
        WriteStory("() One.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Count == 1 && Scenes.FindObject("TitlePage") is not null);

        StartNewEdition("() One.", "() Two.");
        Reader.Press("Continue");
        Reader.ReadUntil(() => Reader.Read.Contains(": Two."));
        Assert.Equal([": One.", ": Two."], Reader.Read);
    }

    [Fact]
    public void A_story_may_turn_the_screen_while_it_plays()
    {
        Resolution = """<resolution width="1472" height="828"/>""";
        WriteStory("() One.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Count == 1);
        Assert.True(Screen.IsLying);

        GameManager.Instance.EndGame(onFinish: null);
        Assert.False(Screen.IsLying);
    }

    [Fact]
    public void One_script_can_be_tried_alone()
    {
        WriteStory("() One.");
        OpenTitle();
        Steps(20);
        var files = new StoryShelf();
        files.Write("draft.xml", "<canvas w='300' h='400'><layer name='sky' camera='background' /></canvas>");
        ResourceProvider.Provider = files;

        GameManager.Instance.StartWithScript("() First.\n() Tried.\n() Tried on.", "draft.xml", commandID: 2, slot: 1);
        Reader.ReadUntil(() => Reader.Read.Count == 1);
        Assert.Equal(300, CanvasManager.Width);

        GameManager.Instance.ResumeGame(2);
        Steps(60);
        Reader.ReadUntil(() => Reader.Read.Count == 3);
        Reader.Press("Begin");
        Assert.Equal([": Tried.", ": Tried.", ": Tried on."], Reader.Read);
    }

    [Fact]
    public void An_author_who_jumps_finds_what_a_reader_would()
    {
        WriteStory("() One.\nset_expression(CFLG_met++)\nif(exp:CFLG_met==1)\n{\n() Met.\n}\n() Two.\n() Three.\nif(exp:CFLG_met==1)\n{\n() Once.\n}\n() End.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Count == 1);

        // What was read already is not counted again.
        foreach (int command in new[] { 7, 8, 7 })
        {
            GameManager.Instance.JumpTo(command);
            Steps(60);
        }

        Reader.ReadUntil(() => Reader.Read.Count == 5);
        Assert.Equal([": One.", ": Two.", ": Three.", ": Once.", ": End."], Reader.Read);
    }

    [Fact]
    public void A_missing_picture_or_sound_is_logged_and_the_story_goes_on()
    {
        WriteStory("background(pier)\nbgm(sound/waves)\n() One.");
        OpenTitle();

        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": One."));

        Assert.Contains(Logged, message => message.Contains("\"pier.png\" is missing"));
        Assert.Contains(Logged, message => message.Contains("\"sound/waves\" is missing"));
    }

    [Theory]
    [InlineData("clear\ntiming_QTE(pointInterval:fast)", "chapter1.txt:2: ")]
    public void A_story_that_cannot_be_played_is_told_to_the_player_who_comes_back_to_the_title(string script, string message)
    {
        WriteStory(script);
        OpenTitle();
        Reader.Press("Begin");
        Assert.StartsWith(message, ReadMessage(), StringComparison.Ordinal);

        Reader.Press("ok");
        Reader.Press("BeginAgain");
    }

    [Fact]
    public void A_story_for_another_engine_is_not_played()
    {
        EngineVersion = "2";
        WriteStory("() One.");
        OpenTitle();
        Reader.Press("Begin");
        Assert.Contains("another story engine", ReadMessage());
    }

    [Fact]
    public void A_damaged_package_is_told_by_its_name()
    {
        WriteStory("() One.");
        Damage(bytes => bytes[..^60]);
        OpenTitle();
        Reader.Press("Begin");
        Assert.Contains($"{MVPConfigAsset.Current.PackageName}.zip", ReadMessage());

        Reader.Press("ok");
        WriteStory("() One.");
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": One."));
    }

    [Fact]
    public void A_place_that_cannot_be_saved_is_told_once_and_the_story_goes_on()
    {
        WriteStory("() One.\n() Two.\n() Three.\n() Four.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": One."));

        // A folder in the place of the file.
        string save = GameManager.Instance.LoadedSaveData!.Path;
        File.Delete(save);
        Directory.CreateDirectory(Path.Combine(save, "blocked"));
        Reader.ReadUntil(() => Reader.Read.Contains(": Two."));
        Assert.Contains("saved", ReadMessage());
        Reader.ReadUntil(() => Reader.Read.Contains(": Four."));

        Assert.Equal([": Three.", ": Four."], Reader.Read[^2..]);
    }

    /// <summary>The text of the dialog that comes next.</summary>
    private string ReadMessage()
    {
        for (int i = 0; i < 200; i++)
        {
            Step();
            if (Scenes.FindAll<Label>().FirstOrDefault(each => each.Name == "message") is { Text: { Length: > 0 } text })
                return text;
        }

        return "";
    }
}
