using System.Text;
using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.Scenario.Commands;
using Velmora.Stage;
using Velmora.Tests.Scenario;

namespace Velmora.Tests.Episodes;

public sealed class GameManagerTests : StoryTest
{
    private readonly UserSaveData save;

    public GameManagerTests()
    {
        GameManager.DeleteAllSaveData();
        Game.LoadedSaveData = save = GameManager.LoadSaveDataCreateIfMissing(3, 12, 1);
    }

    [Theory]
    [InlineData("Hello [name:sefa]!", "Hello Ann!")]
    [InlineData("[name:keeper] and [name:keeper]", "[name:keeper] and [name:keeper]")]
    [InlineData("[name:fox]", "＜b>[name:sefa]")]
    [InlineData("[name:nobody][name:", "Me[name:")]
    [InlineData("You wrote [input].", "You wrote B Ann.")]
    [InlineData("", "")]
    public void Names_are_filled_in_once(string text, string expected)
    {
        Game.GroupScenarioPlayerSaveDataDict["sefa"] = new() { CharaName = "Ann" };
        Game.GroupScenarioPlayerSaveDataDict["keeper"] = new() { CharaName = "[name:keeper]" };
        Game.GroupScenarioPlayerSaveDataDict["fox"] = new() { CharaName = "<b>[name:sefa]" };
        Make<UserDataManager>().UserLocal.DefaultName = "Me";
        CanvasManager.SwapTextTags["[input]"] = "B [name:sefa]";

        Assert.Equal(expected, GameManager.ReplaceTextTags(text));
    }

    [Theory]
    [InlineData(false, "ミラ")]
    [InlineData(true, "Mira")]
    public void Only_a_name_that_was_proposed_follows_the_language(bool isOwn, string expected)
    {
        UserLocalData settings = Make<UserDataManager>().UserLocal;
        (settings.DefaultName, settings.HasOwnName, settings.LangCode) = ("Mira", isOwn, "ja");

        Assert.Equal(expected, GameManager.ReplacePlayerName("[name:mira]"));
    }

    [Fact]
    public void Where_nobody_has_named_a_character_the_scripts_word_stands() =>
        Assert.Equal("So mira came.", GameManager.ReplacePlayerName("So [name:mira] came."));

    [Fact]
    public void The_save_knows_a_name_that_the_settings_have_lost()
    {
        Make<UserDataManager>();
        Game.LoadedPlovraSaveData = new("") { NickName = "Anna" };
        Assert.Equal("Anna", GameManager.ReplacePlayerName("[name:mira]"));
    }

    [Fact]
    public void A_flag_outlives_the_chapter_by_its_name()
    {
        Game.SetSystemScenarioFlag("efLG_route = 2");
        Game.SetSystemScenarioFlag("CFLG_route", true);
        Game.SetSystemScenarioFlag("no statement");

        Assert.Equal(["efLG_route"], save.EndFlags.Numbers.Keys);
        Assert.Equal(["CFLG_route"], save.ChapterFlags.Numbers.Keys);
        Assert.True(Game.GetScenarioFlag("(efLG_route==2)&&(CFLG_route==1)"));
        Assert.False(Game.GetScenarioFlag("CFLG_route==0"));
    }

    [Theory]
    [InlineData(9, new[] { 3, 7 })]
    [InlineData(2, new int[0])]
    [InlineData(20, new[] { 3, 7, 12 })]
    public void The_backlog_resumes_where_the_episode_does(int commandId, int[] expected)
    {
        save.HistoryTextIDs = [3, 7, 12];

        Game.RestoreHistoryLog(commandId);

        Assert.Equal(expected, save.HistoryTextIDs);
    }

    [Fact]
    public void The_backlog_leaves_out_the_line_that_shows_again()
    {
        save.EnsureHistoryTextIDs();
        Assert.Null(Game.GetHistoryLog(false));
        CommandThreadV1 thread = Start("() One.\nclear\n() Two.\n() Three.");
        thread.Next();
        Steps(2);
        thread.Next();
        Steps(2);

        static IEnumerable<string>? Texts(List<TextCommand>? log) => log?.Select(text => text.Text.Trim());

        Assert.Equal(["One.", "Two."], Texts(Game.GetHistoryLog(true)));
        Game.AddHistoryLog(4);
        Game.AddHistoryLog(4);
        Assert.Equal(["One.", "Two."], Texts(Game.GetHistoryLog(true)));
        Assert.Equal(["One.", "Two.", "Three."], Texts(Game.GetHistoryLog(false)));
    }

    [Theory]
    [InlineData("choice\n{\nWade\n{\n() Too deep.\n}\n}", 4)]
    [InlineData("if(exp:CFLG_dry==0)\n{\n() Too deep.\n}", 4)]
    public void Whoever_skips_what_was_lost_finds_none_of_its_lines_in_the_backlog(string lostWay, int lostLine)
    {
        CommandThreadV1 thread = Start($"() One.\n{lostWay}\n() Behind.");
        save.HistoryTextIDs = [1, lostLine];
        thread.CommandId = lostLine;
        Game.StartTask(Game.GoOnAfterGameOver(thread.Commands.Count, isPassedOver: true));
        Step();
        Assert.Equal([1], save.HistoryTextIDs);
    }

    [Fact]
    public void Whoever_skips_a_loss_to_where_the_same_chain_tells_of_a_win_finds_no_line_of_it_in_the_backlog()
    {
        CommandThreadV1 thread = Start("if(exp:SYS_QTE_RESULT==0)\n{\n() Lost.\n}\nelse\n{\n() Won.\n}");
        save.HistoryTextIDs = [3];
        thread.CommandId = 3;
        Game.StartTask(Game.GoOnAfterGameOver(5, isPassedOver: true));
        Step();
        Assert.Empty(save.HistoryTextIDs);
    }

    [Fact]
    public void Whoever_goes_on_within_the_same_option_finds_its_lines_in_the_backlog()
    {
        CommandThreadV1 thread = Start("() One.\nchoice\n{\nWade\n{\n() Deep.\n() Deeper.\n() Out again.\n}\n}\n() Behind.");
        save.HistoryTextIDs = [1, 4, 5];
        thread.CommandId = 5;
        Game.StartTask(Game.GoOnAfterGameOver(6, isPassedOver: true));
        Step();
        Assert.Equal([1, 4, 5], save.HistoryTextIDs);
    }

    [Fact]
    public void A_chapter_plays_from_the_running_package_and_its_place_goes_into_any_slot()
    {
        Assert.True(FileIOManager.Write(StoryFiles.AssetPath("test.story", "a1b2")!, "() From the package."u8));
        Step();
        Game.LoadComponents();
        Game.Engine!.Manifest = ScenarioManifest.Read("""
            <manifest package="test.story"><engine version="1"/><episodes><episode id="1"><chapters>
            <chapter id="1" path="chapter1"><assets><asset path="chapter1" hash="a1b2"/></assets></chapter>
            </chapters></episode></episodes></manifest>
            """);

        Start(ResourceProvider.LoadText(Game.Engine.Manifest!.Episodes![0].Chapters![0].Path)!);
        Assert.Equal(["line : From the package."], Told);

        UserSaveData played = Game.LoadedSaveData!;
        int own = played.SaveSlot;
        Game.SaveGame(slot: 3);
        Assert.Equal((3, own), (GameManager.LoadSaveData(played.PlovraId, played.EpisodeId, 3)?.SaveSlot, played.SaveSlot));
    }

    [Fact]
    public void Saves_lie_apart_for_each_way_to_play()
    {
        Assert.EndsWith("/app/data/bk/3/12/2/1", GameManager.ToBackupPath(3, 12, 2, 1).Replace('\\', '/'), StringComparison.Ordinal);

        Game.SetPackageName(StandaloneConfigAsset.MAIN_STORY_IDENTIFIER, isSolo: true);
        Assert.EndsWith("/app/gsdata/0/ep/3/12/1", GameManager.ToSaveDataPath(3, 12, 1).Replace('\\', '/'), StringComparison.Ordinal);
    }

    [Fact]
    public void The_saves_of_two_lie_with_their_play_until_another_one_is_chosen()
    {
        Game.SetPackageName("for.two", isSolo: false);
        Game.EnterPlay(57, "ada");
        Assert.Equal(Path.Combine("gsdata", "57"), GameManager.SaveDataRoot);

        // What the server says late to the player alone.
        Game.EnterPlay(58, "");
        Assert.Equal(Path.Combine("gsdata", "57"), GameManager.SaveDataRoot);

        Game.SetPackageName("for.two", isSolo: true);
        Assert.Null(Game.GroupScenarioIdentity);
    }

    /// <summary>The first partner is gone since both have paid.</summary>
    [Fact]
    public void An_ending_that_was_paid_with_one_partner_has_its_price_with_the_next()
    {
        Game.SetPackageName("for.two", isSolo: false);
        Game.EnterPlay(57, "ada");
        Game.PaidEnding = 2;
        Game.EnterPlay(57, "ada");
        Assert.Equal(2, Game.PaidEnding);

        Game.EnterPlay(58, "bo");
        Assert.Equal(0, Game.PaidEnding);
    }

    [Theory]
    [InlineData(true, "OFFLINE_READ")]
    [InlineData(false, "BUTTON_CANCEL")]
    public void Only_who_plays_alone_reads_on_without_the_server(bool isSolo, string expected)
    {
        StoryFiles.PackageFolder = Directory.CreateDirectory(Path.Combine(AppPaths.Data, "stories")).FullName;
        File.WriteAllText(Path.Combine(StoryFiles.PackageFolder, "a.story.zip"), "");
        Game.SetPackageName("a.story", isSolo);
        Assert.Equal(expected, Game.FindWayOut(() => { }, () => { })!.Caption);
    }

    [Theory]
    [InlineData("CFLG_lamp\"", "CFLG_lamp\u0002")]
    [InlineData("QxSa", "QxSb")]
    public void A_damaged_save_goes_back_to_the_start_of_its_chapter_and_says_so(string text, string damage)
    {
        var dialogs = new FakeDialogs();
        save.ChapterId = 2;
        save.ChapterFlags.Apply("CFLG_lamp = 1");
        GameManager.WriteBackupData(save);
        save.CommandId = 30;
        GameManager.WriteData(save);
        byte[] file = File.ReadAllBytes(save.Path);
        file[file.AsSpan().IndexOf(Encoding.UTF8.GetBytes(text)) + text.Length - 1] = (byte)damage[^1];
        File.WriteAllBytes(save.Path, file);

        UserSaveData restored = GameManager.LoadSaveData(3, 12, 1)!;
        GameManager.LoadSaveData(3, 12, 1);

        Assert.Equal((2, 0, 1f), (restored.ChapterId, restored.CommandId, restored.ChapterFlags.Get("CFLG_lamp")));
        Assert.Equal(file, File.ReadAllBytes(save.Path + ".broken"));
        Assert.Equal([MasterDataManager.I18N("SAVE_RESTORED_MESSAGE")], dialogs.Messages);
    }

    [Theory]
    [InlineData(2, 1, 30, 2, 30)]
    [InlineData(1, 1, 50, 2, 1)]
    [InlineData(2, 2, 50, 0, 0)]
    public void A_place_from_before_there_was_a_server_is_taken_over_once(int chapter, int point, int command, int newChapter, int newCommand)
    {
        var story = new PlovraMasterData
        {
            PlovraId = 3,
            PackageName = MVPConfigAsset.Current.PackageName,
            EpisodeList = [new() { EpisodeId = 12, ChapterNum = 2 }],
        };
        UserSaveData old = GameManager.LoadSaveDataCreateIfMissing(0, 1, 1);
        (old.ChapterId, old.Point, old.CommandId) = (chapter, point, command);
        GameManager.WriteData(old);

        GameManager.TakeOverOldSave(story);
        GameManager.TakeOverOldSave(story);

        UserSaveData taken = GameManager.LoadSaveDataCreateIfMissing(3, 12, 1);
        Assert.Equal((3, 12, newChapter, newCommand), (taken.PlovraId, taken.EpisodeId, taken.ChapterId, taken.CommandId));
        Assert.False(GameManager.ExistsSaveData(0, 1, 1));
    }

    [Fact]
    public void A_server_save_counts_when_it_is_in_another_chapter_or_back_at_the_start()
    {
        static UserSaveData Sent(int chapter, int command) => new("")
        {
            PlovraId = 3,
            EpisodeId = 12,
            SaveSlot = 1,
            ChapterId = chapter,
            CommandId = command,
            Serial = 4,
        };

        (int, int, int) Local() => GameManager.LoadSaveData(3, 12, 1) is { } local ? (local.ChapterId, local.CommandId, local.Point) : default;

        Game.ResponseSaveData([Sent(2, 1)]);
        Assert.Equal((2, 1, 1), Local());

        UserSaveData played = GameManager.LoadSaveData(3, 12, 1)!;
        played.CommandId = 30;
        played.ChapterFlags.Apply("a = 1");
        GameManager.WriteData(played);
        Game.ResponseSaveData([Sent(2, 5)]);
        Assert.Equal((2, 30, 1), Local());

        Game.ResponseSaveData([Sent(2, 0)]);
        Game.ResponsePlovraSaveData([new UserPlovraSaveData("") { PlovraId = 3, NickName = "Ann" }]);
        Assert.Equal((2, 1, 1), Local());
        Assert.Empty(GameManager.LoadSaveData(3, 12, 1)!.ChapterFlags.Numbers);
        Assert.Equal("Ann", GameManager.LoadPlovraSaveDataCreateIfMissing(3).NickName);
    }

    [Fact]
    public void A_two_player_save_becomes_the_local_one_in_a_new_chapter()
    {
        var sent = new UserScenarioSaveDataIndividual { EpisodeId = 12, ChapterId = 2, CommandId = 8, SyncCommandId = 6, StoryId = 1 };
        sent.ChapterFlag.Apply("a = 1");
        var progress = new PlayerEndingData();
        progress.EndFlags.Apply("EFLG_b = 1");

        Game.UserScenarioSaveDataIndividualToUserSaveData(sent, progress, 3, 12, 1);
        sent.CommandId = 99;
        Game.UserScenarioSaveDataIndividualToUserSaveData(sent, progress, 3, 12, 1);

        UserSaveData local = GameManager.LoadSaveData(3, 12, 1)!;
        Assert.Equal((2, 8, 6), (local.ChapterId, local.CommandId, local.SyncCommandId));
        Assert.Equal((1f, 1f), (local.ChapterFlags.Get("a"), local.EndFlags.Get("EFLG_b")));
    }

    /// <summary>The lines read before have the same numbers as others there, which the player would find among those that were read.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_chapter_that_only_the_server_has_begun_yet_has_no_line_that_was_read(bool isSlot)
    {
        GameManager.WriteData(new UserSaveData(GameManager.ToSaveDataPath(3, 12, 1))
        {
            PlovraId = 3,
            EpisodeId = 12,
            SaveSlot = 1,
            ChapterId = 1,
            CommandId = 40,
            HistoryTextIDs = [3, 7, 12],
        });

        if (isSlot)
            Game.ResponseSaveData([new UserSaveData("") { PlovraId = 3, EpisodeId = 12, SaveSlot = 1, ChapterId = 2, CommandId = 1 }]);
        else
            Game.UserScenarioSaveDataIndividualToUserSaveData(new() { EpisodeId = 12, ChapterId = 2, CommandId = 1 }, progress: null, 3, 12, 1);

        UserSaveData local = GameManager.LoadSaveData(3, 12, 1)!;
        Assert.Equal(2, local.ChapterId);
        Assert.Empty(local.HistoryTextIDs ?? []);
    }
}
