using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Server;

namespace Velmora.Tests.Scenario;

/// <summary>Scripts of two-player stories. The partner and the server answer when the test says so.</summary>
public sealed class PartnerTests : StoryTest
{
    private readonly GroupPlayer self = new();
    private readonly GroupPlayer partner = new();
    private readonly GroupScenarioClient client;
    private readonly Controller controller;
    private readonly FakeServer server;

    public PartnerTests()
    {
        client = new GroupScenarioClient { Room = new GroupRoom { LocalPlayer = self }, IsLocalPlayerMaster = true };
        client.Room.Players.Add("self", self);
        client.Room.Players.Add("partner", partner);
        Make<GroupScenarioManager>().Client = client;
        server = Make<FakeServer>();
        server.Tell = Tell;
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

    private sealed class FakeServer : ApiManager
    {
        public Action<string> Tell { get; set; } = _ => { };

        public int Failures { get; set; }

        public override void RequestGroupEpisodeEventBegin(
            GroupScenarioIdentity? identity, UserSaveData? save, bool isAnotherAct, string eventType, Action? onSuccess, Action? onFailure) =>
            Answer($"begin {eventType}", onSuccess, onFailure);

        public override void RequestGroupEpisodeEventEnd(
            GroupScenarioIdentity? identity, UserSaveData? save, bool isAnotherAct, Action? onSuccess, Action? onFailure) =>
            Answer("end", onSuccess, onFailure);

        private void Answer(string what, Action? onSuccess, Action? onFailure)
        {
            Tell(what);
            (Failures-- > 0 ? onFailure : onSuccess)?.Invoke();
        }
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
        server.Failures = 2;
        Start("choice\n{\nA\n{\nchoice\n{\nB\n}\n}\n}\n() Done.");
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
        Assert.Contains("SYS_PARTNER_FAILURE_DISPLAYED=1", self.PendingChapterFlagStatements);
    }
}
