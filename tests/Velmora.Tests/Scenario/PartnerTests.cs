using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Server;
using Velmora.Wire;

namespace Velmora.Tests.Scenario;

/// <summary>Scripts of two-player stories. The partner and the server answer when the test says so.</summary>
public sealed class PartnerTests : StoryTest
{
    private readonly FakeServer server;
    private readonly EchoPartner partner;
    private int failures;

    public PartnerTests()
    {
        partner = EchoPartner.Join(Make<GroupScenarioManager>(), () => Step());
        server = Make<FakeServer>();
        server.Answer = batch =>
        {
            TellEvent(batch);
            return failures-- > 0 ? null : WireValue.Map();
        };
        Make<GroupScenarioPlaybackController>();
        Game.IsSolo = false;
        Game.LoadedSaveData = new UserSaveData("") { ChapterId = 2, CommandId = 1 };
    }

    /// <summary>What the server is told of an event.</summary>
    private void TellEvent(string batch)
    {
        if (batch.Contains("050034", StringComparison.Ordinal))
            Tell($"begin {batch.Split('"')[^2]}");
        else if (batch.Contains("050035", StringComparison.Ordinal))
            Tell("end");
    }

    [Fact]
    public void A_common_point_waits_for_the_partner()
    {
        partner.IsIdle = true;
        Start("wait_sync\n() One.");
        Steps(100);
        Assert.Empty(Told);

        partner.IsIdle = false;
        Steps(20);
        Assert.Equal(["line : One."], Told);
    }

    [Fact]
    public void The_server_hears_of_the_outermost_choice_until_it_has_understood()
    {
        failures = 2;
        Start("choice\n{\nA\n{\nchoice\n{\nB\n}\n}\n}\n() Done.");
        Assert.Equal(["begin MAJORITY_CHOICE"], Told);
        Step(1);
        Step(2);
        Steps(4);
        Pages.Choose(0);
        Steps(20);
        Pages.Choose(0);
        Steps(20);

        Assert.Equal(
            [
                "begin MAJORITY_CHOICE", "begin MAJORITY_CHOICE", "begin MAJORITY_CHOICE",
                "choice new", "option A", "choice new", "option B", "end", "line : Done.",
            ],
            Told);
    }

    [Fact]
    public void A_thing_to_touch_inside_a_choice_does_not_end_that_for_the_server()
    {
        Start("choice\n{\nA\n{\nchoice(type:objects)\n{\ntin\n}\n() Inside.\n}\n}\n() Done.");
        Pages.Choose(0);
        Steps(20);
        Pages.Touch("tin");
        Steps(20);
        Assert.Equal("line : Inside.", Told[^1]);
        Assert.DoesNotContain("end", Told);
    }

    [Theory]
    [InlineData("Again\n{\nchoice_restart\n}\nOn", "choice new, option Again, option On")]
    [InlineData("On\nBack", "line : Done.")]
    public void Two_who_come_back_find_their_choice_decided_or_asked_once_more(string options, string expected)
    {
        string script = $"clear\nchoice\n{{\n{options}\n}}\n() Done.";
        Start(script);
        Pages.Choose(0);
        Steps(20);

        Game.Stop();
        Told.Clear();
        Game.LoadedSaveData!.CommandId = Game.LoadedSaveData.SyncCommandId;
        Start(script);
        Steps(20);
        Assert.Equal(expected, string.Join(", ", Told.Where(told => !told.StartsWith("begin", StringComparison.Ordinal) && told != "end")));
    }

    [Theory]
    [InlineData("chara:sefa", "begin CODE, end")]
    [InlineData("chara:keeper", "")]
    [InlineData("chara:keeper, solo_play:true", "begin CODE, end")]
    public void The_server_hears_of_a_lock_from_who_turns_its_dials(string arguments, string told)
    {
        UserDataManager user = Make<UserDataManager>();
        user.UserScenarioSaveDataIndividual = new() { Resource = new("sefa", "coat") };
        user.PartnerUserScenarioSaveDataIndividual = new() { Resource = new("keeper", "coat") };

        Start($"cryptograph({arguments}, \"dial_lock_data:1,2\", \"dial_lock_code:1,1,1,1\")\n{{\n}}\n() Open.");
        Pages.Answer("1,1,1,1");
        Steps(20);

        Assert.Equal("line : Open.", Told[^1]);
        Assert.Equal(told, string.Join(", ", Told.Where(line => line.StartsWith("begin", StringComparison.Ordinal) || line == "end")));
    }

    [Theory]
    [InlineData("", PlayType.Group)]
    [InlineData("noSync:true", PlayType.SoloNoSync)]
    [InlineData("ans:sefa", PlayType.Solo)]
    [InlineData("ans:keeper", PlayType.Viewer)]
    [InlineData("ans:nobody", PlayType.Solo)]
    public void The_script_says_who_answers_and_exactly_one_does(string arguments, PlayType expected)
    {
        UserDataManager user = Make<UserDataManager>();
        user.UserScenarioSaveDataIndividual = new() { Resource = new("sefa", "coat") };
        user.PartnerUserScenarioSaveDataIndividual = new() { Resource = new("keeper", "coat") };

        Start($"choice({arguments})\n{{\nA\n}}");

        Assert.Equal(expected, Pages.AnswerType);
    }

    [Theory]
    [InlineData("CFLG_seen==1", true)]
    [InlineData("SYS_QTE_RESULT==1", false)]
    public void A_condition_holds_for_either_player_unless_it_asks_how_both_did_something(string condition, bool holds)
    {
        Game.GroupScenarioPlaybackController!.Pair.TakePartnerFlags("""{"CFLG_seen":1,"SYS_QTE_RESULT":1}""", "");
        Assert.Equal(holds, Game.GetScenarioFlag(condition));
    }

    [Fact]
    public void The_session_knows_for_which_of_the_two_a_condition_holds()
    {
        GroupScenarioClient session = GroupScenarioManager.Instance.Client!;
        Game.LoadedSaveData!.ChapterFlags.Apply("CFLG_lamp = 2");
        Game.GroupScenarioPlaybackController!.Pair.TakePartnerFlags("""{"CFLG_lamp":1}""", """{"EFLG_met":1}""");
        Assert.Equal([session.LocalPlayer!, session.Room!.Partner!], session.FindPlayersFromConditionalExpressions("CFLG_lamp>0"));
        Assert.Equal(session.Room.Partner, session.FindPlayerFromConditionalExpressions("(CFLG_lamp==1)&&(EFLG_met==1)"));
        Assert.False(session.AnyConditionalExpressions("CFLG_lamp==3"));
    }

    [Fact]
    public void What_both_read_is_known_of_the_partner_at_once()
    {
        Start("set_expression(CFLG_tries++)\nif(exp:CFLG_tries==0)\n{\n() Never.\n}\n() Once.");
        Assert.Equal(["line : Once."], Told);
    }

    [Theory]
    [InlineData("choice(noSync:true)\n{\nA\n{\nset_expression(CFLG_lit = 0)\n}\n}")]
    [InlineData("choice\n{\nA\n{\nset_expression(CFLG_lit = 0)\n}\nB\n}")]
    [InlineData("cryptograph(solo_play:true, \"dial_lock_data:1,2\", \"dial_lock_code:1,1,1,1\")\n{\nset_expression(CFLG_lit = 0)\n}")]
    public void What_one_takes_back_alone_still_holds_for_the_other(string block)
    {
        Start($"set_expression(CFLG_lit = 1)\n{block}\nif(exp:CFLG_lit==1)\n{{\n() Light.\n}}");
        if (Pages.Choice is { } choice)
        {
            int other = choice.Options[^1].Id;
            partner.Change = value => value.Answer > 0 ? value with { Answer = other } : value;
            Pages.Choose(0);
        }
        else
        {
            Pages.Answer("1,1,1,1");
        }

        Steps(20);
        Assert.Equal("line : Light.", Told[^1]);
    }

    [Fact]
    public void So_it_does_after_a_return_into_the_option_that_only_one_has_taken()
    {
        Game.LoadedSaveData = new UserSaveData("") { ChapterId = 2, CommandId = 3, ChapterFlags = { Numbers = { ["CFLG_lit"] = 1 } } };
        Game.GroupScenarioPlaybackController!.Pair.TakePartnerFlags("""{"CFLG_lit":1}""", "");
        Start("choice\n{\nA\n{\nset_expression(CFLG_lit = 0)\n}\nB\n}\nif(exp:CFLG_lit==1)\n{\n() Light.\n}");
        Assert.Equal("line : Light.", Told[^1]);
    }

    [Fact]
    public void Who_left_a_line_of_their_own_reads_together_again_elsewhere()
    {
        Start("if(character:sefa)\n{\n() Alone.\n}");
        Game.Stop();
        Game.LoadedSaveData = new UserSaveData("") { ChapterId = 2, CommandId = 1 };
        Start("set_expression(CFLG_tries++)\nif(exp:CFLG_tries==0)\n{\n() Never.\n}\n() Once.");
        Assert.Equal(["line : Alone.", "line : Once."], Told);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Only_a_player_who_has_not_failed_is_told_of_the_partner_and_once(bool hasFailed, int notices)
    {
        var dialogs = new FakeDialogs();
        Game.SetSystemScenarioFlag("SYS_CHARACTER_BRANCH_FAILED", hasFailed);
        Game.GroupScenarioPlaybackController!.Pair.TakePartnerFlags("""{"SYS_CHARACTER_BRANCH_FAILED":1}""", "");
        Game.LoadedSaveData!.CommandId = 3;

        Start("clear\nclear\nclear\nclear\n() One.");

        Assert.Equal(notices, dialogs.Shown.Count);
        Assert.True(Game.GetScenarioFlag("SYS_PARTNER_FAILURE_DISPLAYED==1"));
    }

    [Fact]
    public void A_choice_that_each_makes_alone_is_repeated_alone()
    {
        partner.IsIdle = true;
        Start("choice(noSync:true)\n{\nA\n{\nchoice_restart\n}\n}");
        Pages.Choose(0);
        Steps(20);
        Assert.Equal(2, Told.Count(told => told == "option A"));
    }

    [Fact]
    public void Who_comes_back_behind_a_choice_that_was_lost_finds_the_stage_as_it_was()
    {
        const string Script = "background(pier)\nchoice(timeLimit:5)\n{\nA\n{\nbackground(cellar)\n}\n}\n() Lost.";
        Start(Script);
        Pages.LetTimeRunOut();
        Steps(20);
        Assert.Equal("background pier", StoryStage.Picture);

        Game.LoadedSaveData = new UserSaveData(Directory.GetFiles(AppPaths.Data, "1", SearchOption.AllDirectories).Single(file => file.Contains("common")));
        Assert.True(GameManager.ReadData(Game.LoadedSaveData));
        Start(Script);
        Assert.Equal("background pier", StoryStage.Picture);
    }
}
