using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Server;
using Velmora.Wire;

namespace Velmora.Tests.Scenario;

/// <summary>Scripts of two-player stories. The partner and the server answer when the test says so.</summary>
public sealed class PartnerTests : StoryTest
{
    private readonly GroupPlayer self;
    private readonly GroupPlayer partner;
    private readonly Controller controller;
    private readonly FakeServer server;
    private int failures;

    public PartnerTests()
    {
        GroupRoom room = TestRoom.OfTwo();
        self = room.LocalPlayer!;
        partner = room.Partner!;
        Make<GroupScenarioManager>().Client = new GroupScenarioClient(TestRoom.NoLine) { Room = room };
        server = Make<FakeServer>();
        server.Answer = batch =>
        {
            TellEvent(batch);
            return failures-- > 0 ? null : WireValue.Map();
        };
        controller = Make<Controller>();
        Game.GroupScenarioPlaybackController = controller;
        Game.IsSolo = false;
        Game.LoadedSaveData = new UserSaveData("") { ChapterId = 2, CommandId = 1 };
    }

    private sealed class Controller : GroupScenarioPlaybackController
    {
        public Action? OnSynced { get; private set; }

        public bool IsBusy { get; set; }

        public PlayType? AnswerType { get; private set; }

        public override bool StartSyncCommand(Action onSynced) => Start(onSynced);

        public override bool StartSyncRestartChoiceCommand(Action onSynced) => Start(onSynced);

        public override bool StartSelectChoices(int choiceStartCommandId, PlayType playType)
        {
            AnswerType = playType;
            return true;
        }

        private bool Start(Action onSynced)
        {
            OnSynced = onSynced;
            return !IsBusy;
        }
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
    public void A_common_point_waits_for_the_partner_unless_nobody_would_answer()
    {
        Start("wait_sync\n() One.\nwait_sync\n() Two.");
        Assert.Empty(Told);
        controller.OnSynced!();
        Steps(4);
        Assert.Equal(["line : One."], Told);

        controller.IsBusy = true;
        Game.ActiveThread!.Next();
        Steps(4);
        Assert.Equal("line : Two.", Told[^1]);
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
        Pages.Choice!.Options[0].Execute(Game.Engine);
        Steps(4);
        Pages.Choice!.Options[0].Execute(Game.Engine);
        Steps(4);

        Assert.Equal(
            [
                "begin MAJORITY_CHOICE", "begin MAJORITY_CHOICE", "begin MAJORITY_CHOICE",
                "choice new", "option A", "choice new", "option B", "end", "line : Done.",
            ],
            Told);
    }

    [Theory]
    [InlineData("", PlayType.Group)]
    [InlineData("noSync:true", PlayType.SoloNoSync)]
    [InlineData("ans:sefa", PlayType.Solo)]
    [InlineData("ans:keeper", PlayType.Viewer)]
    public void The_script_says_who_answers(string arguments, PlayType expected)
    {
        Make<UserDataManager>().UserScenarioSaveDataIndividual = new() { Resource = new("sefa", "coat") };

        Start($"choice({arguments})\n{{\nA\n}}");

        Assert.Equal(expected, controller.AnswerType);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Only_a_player_who_has_not_failed_is_told_of_the_partner_and_once(bool hasFailed, int notices)
    {
        var dialogs = new FakeDialogs();
        partner.ChapterFlags.Apply("SYS_CHARACTER_BRANCH_FAILED=1");
        self.ChapterFlags.Apply($"SYS_CHARACTER_BRANCH_FAILED={(hasFailed ? 1 : 0)}");
        Game.LoadedSaveData!.CommandId = 3;

        Start("clear\nclear\nclear\nclear\n() One.");

        Assert.Equal(notices, dialogs.Shown.Count);
        Assert.Contains("SYS_PARTNER_FAILURE_DISPLAYED=1", self.Flags.ChapterStatements);
    }
}
