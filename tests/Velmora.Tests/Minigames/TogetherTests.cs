using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Minigames;
using Velmora.Minigames.Challenges;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Tests.Multiplayer;
using Velmora.Tests.Server;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;
using Velmora.UI.Game.Menu;
using Velmora.Wire;

namespace Velmora.Tests.Minigames;

/// <summary>Locks and challenges of two players. The partner does what the test says.</summary>
public sealed class TogetherTests : MinigameTest
{
    private const string Outcome = """

        if(exp:SYS_QTE_RESULT==1)
        {
        () Won.
        }
        () Lost.
        """;

    private readonly EchoPartner partner;

    public TogetherTests()
    {
        partner = EchoPartner.Join(Scenes.Find<GroupScenarioManager>() ?? Make<GroupScenarioManager>(), () => Step());
        if (Game.GroupScenarioPlaybackController.Alive() is null)
            Make<GroupScenarioPlaybackController>();

        Make<FakeServer>().Answer = static _ => WireValue.Map();
        Game.IsSolo = false;
    }

    [Theory]
    [InlineData(1, "Won.")]
    [InlineData(0, "Lost.")]
    public void Both_have_to_stop_the_light_in_time(int partnerResult, string line)
    {
        partner.Change = value => value.Phase is StepPhase.Result ? value with { Answer = partnerResult } : value;
        Start("timing_QTE(pointInterval:2, successRange:90, successAngle:-45)" + Outcome);
        StepUntil(() => Scenes.Find<CircleGauge>() is { IsSweeping: true, IsSuccess: true });
        Tap(414, 736);
        Wait(8);
        Assert.Equal(line, Line);
    }

    [Fact]
    public void Taps_of_both_fill_one_gauge()
    {
        partner.Change = value => value.Phase is StepPhase.Play ? value with { Detail = 3 } : value;
        Start("barrage_QTE(targetCount:5, timeLimit:5)" + Outcome);
        StepUntil(() => Scenes.Find<QTEBarrageItem>() is { IsPlaying: true });
        Wait(0.2f);
        Assert.Equal(3 / 10f, Scenes.Find<QTEGaugeBar>()!.Sides[0].FillAmount);
        Tap(414, 736);
        Tap(414, 736);
        Wait(4);
        Assert.Equal("Won.", Line);
    }

    [Theory]
    [InlineData(1, "friend")]
    [InlineData(3, "both")]
    [InlineData(4, "player")]
    [InlineData(0, "nobody")]
    public void Whoever_tapped_more_shines_when_both_have_won(int taps, string expected)
    {
        partner.Change = value => value.Phase is StepPhase.Play ? value with { Detail = 3 } : value;
        Start($"barrage_QTE(targetCount:{taps + (taps == 0 ? 9 : 3)}, timeLimit:5)");
        StepUntil(() => Scenes.Find<QTEBarrageItem>() is { IsPlaying: true });
        QTEBarrageItem challenge = Scenes.Find<QTEBarrageItem>()!;
        for (int tap = 0; tap < taps; tap++)
            Tap(414, 736);

        StepUntil(() => challenge.SelfCountText!.SceneObject.IsActive);
        bool[] shine = [.. new[] { challenge.SelfCountText!, challenge.PartnerCountText! }.Select(count => count.Text!.Color == count.HiLightColor)];
        Assert.Equal(expected, shine switch { [true, true] => "both", [true, false] => "player", [false, true] => "friend", _ => "nobody" });
    }

    [Fact]
    public void Whoever_has_a_hint_already_sees_that_the_partner_wants_it_and_can_agree()
    {
        UserDataManager.Instance.UserScenarioSaveDataIndividual = new() { Resource = new("sefa", "") };
        Start("""
            cryptograph("dial_lock_data:A,B,C", "dial_lock_code:B,A,A,C", chara:sefa)
            {
            cryptograph_hint(type:hint, text:Listen., key:none)
            }
            """);
        Press("Hint");
        Wait(1);
        CryptoHintBtnItem hint = Scenes.Find<CryptoHintBtnItem>()!;
        Assert.False(hint.Wish!.SceneObject.IsActive);

        LetPartnerAsk(new AskValue { Attempt = 1, Wish = hint.HintData.Wish, IsOpen = true });
        Assert.True(hint.Wish!.SceneObject.IsActive);
        Tap(hint.SceneObject);
        Wait(1);
        AskValue answer = GroupScenarioManager.Instance.Client!.LocalPlayer!.Ask.Value;
        Assert.Equal((hint.HintData.Wish, 1), (answer.Wish, answer.Accepted));

        LetPartnerAsk(new AskValue { Attempt = 1, Wish = hint.HintData.Wish, Accepted = answer.Attempt, AcceptedIn = 1 });
        Assert.Equal("Listen.", Scenes.Find<CryptoHintDialogItem>()!.TextHint!.Text);

    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(1, false)]
    [InlineData(0, false)]
    public void The_menu_leads_to_the_endings_where_there_are_some_to_choose_from(int count, bool isOffered)
    {
        MasterDataManager.Instance.ResponseEndingList(WireValue.Map(
            ("endings", WireValue.List(Enumerable.Range(1, count).Select(static id => WireValue.Map(("ending_id", id)))))));
        Make<GlobalSceneManager>().Enabled = false;
        Start("wait_input");
        ModalCommonMenu menu = ModalCommonMenu.Show()!;
        Wait(1);
        Assert.Equal(isOffered, menu.Endings!.IsActive);
    }

    [Fact]
    public void By_keyboard_the_way_on_leads_from_the_menu_to_the_ending_that_the_partner_would_like()
    {
        UserDataManager.Instance.PlayerData = new() { OpenEndingIds = [1] };
        Scenes.Find<FakeServer>()!.Answer = static _ => WireValue.Map(("050023", WireValue.Map(
            ("endings", WireValue.List(Enumerable.Range(1, 4).Select(static id => WireValue.Map(("ending_id", id), ("priority", id))))))));
        Make<GlobalSceneManager>().Enabled = false;
        Start("wait_input");
        LetPartnerAsk(new AskValue { Attempt = 1, Wish = CommonWish.Ending(3), IsOpen = true });
        ModalCommonMenu.Show();
        Wait(1);
        PressEnter();
        PressEnter();
        Press("ok");
        Wait(1);
        Assert.Equal(CommonWish.Ending(3), GroupScenarioManager.Instance.Client!.LocalPlayer!.Ask.Value.Wish);

        void PressEnter()
        {
            Backend.Next.Keys.Add(Key.Enter);
            Step();
            Backend.Next.Keys.Clear();
            Wait(1);
        }
    }

    [Fact]
    public void Who_watches_a_lock_sees_the_dials_turn_and_takes_over_the_result()
    {
        bool isSolved = false;
        TakeFigures();
        partner.Change = value => value.Phase is StepPhase.Input
            ? value with { Phase = isSolved ? StepPhase.Solved : StepPhase.Input, Answer = (int)CryptographAnswer.AnswerResult.CORRECT, Text = "B,A,A,C" }
            : value;
        Start("""
            cryptograph("dial_lock_data:A,B,C", "dial_lock_code:B,A,A,C", chara:orrin, time_limit:30)
            {
            cryptograph_hint(type:hint, text:Listen., key:none)
            }
            if(exp:SYS_CRYPTOGRAPH_CORRECT==1)
            {
            () Open.
            }
            () Shut.
            """);
        Wait(1);
        CryptographPageWindow page = Scenes.Find<CryptographPageWindow>()!;
        Assert.Equal("BAAC", string.Concat(page.DiallockItems.Select(dial => dial.Value)));

        // Hints are of no use any more, wherever they are.
        Press("Hint");
        ModalMessage.Show("No answer yet.", null);
        isSolved = true;
        Wait(4);
        Press("ok");
        Wait(1);
        Assert.False(GameUIManager.IsShowModal<HXUIModal>());
        Assert.Equal("Open.", Line);
    }

    /// <summary>A friend who has closed the game is asked for the number when it starts again.</summary>
    [Theory]
    [InlineData("choice(ans:orrin)\n{\nA\n}")]
    [InlineData("choice(ans:sefa)\n{\nA\n}")]
    [InlineData("cryptograph(\"dial_lock_data:A,B\", \"dial_lock_code:B,A,A,B\", chara:orrin)\n{\n}")]
    [InlineData("cryptograph(\"dial_lock_data:A,B\", \"dial_lock_code:B,A,A,B\", chara:sefa)\n{\n}")]
    [InlineData("barrage_QTE(targetCount:500, timeLimit:60)")]
    [InlineData("wait_input", "a wish")]
    [InlineData("wait_input", "a page before the story")]
    public void Whoever_needs_a_partner_who_is_away_reads_the_number_of_the_room(string script, string place = "the script")
    {
        TakeFigures();
        Start(script);
        Wait(5);
        Assert.DoesNotContain(ReadScreen(), text => text.Contains("00001"));

        partner.Client.RoomClient.Disconnect();
        bool? isAgreed = null;
        if (place == "a wish")
            Game.StartTask(Game.AskPartner(CommonWish.NewGame, agreed => isAgreed = agreed));
        else if (place == "a page before the story")
            TemplateManager.LoadTemplate("Widgets/PartnerAway", UI.UILayer!);

        Wait(12);
        Assert.Contains(ReadScreen(), text => text.Contains("00001"));
        Assert.NotEqual(true, isAgreed);
        Assert.Equal(place == "a wish", isAgreed is not null);
    }

    [Fact]
    public void Who_has_a_message_open_hears_above_it_what_the_partner_would_like_as_long_as_that_holds()
    {
        Start("wait_input");
        ModalMessage.Show("Your friend has to choose the same.", null);
        LetPartnerAsk(new AskValue { Attempt = 1, Wish = CommonWish.NewGame, IsOpen = true });
        Assert.NotNull(Scenes.Find<AnnounceNotice>());

        LetPartnerAsk(new AskValue { Attempt = 1, Wish = CommonWish.NewGame });
        Assert.Null(Scenes.Find<AnnounceNotice>());
    }

    [Fact]
    public void What_a_player_is_told_can_be_closed_also_when_the_game_begins_to_wait_behind_it()
    {
        TakeFigures();
        Start("choice(ans:orrin)\n{\nA\n}");
        bool isRead = false;
        ModalMessage.Show("Your friend has left.", () => isRead = true);
        partner.Client.RoomClient.Disconnect();
        Wait(3);
        Assert.Null(Scenes.Find<ModalWaitingScenario>());

        Press("ok");
        Wait(1);
        Assert.True(isRead);
        Assert.NotNull(Scenes.Find<ModalWaitingScenario>());
    }

    [Fact]
    public void For_whom_the_game_waits_stands_on_one_line_however_long_the_name()
    {
        TakeFigures();
        partner.IsIdle = true;
        UserDataManager.Instance.PartnerUserScenarioSaveDataIndividual!.CharaName = "とうどうれいこさまだ";
        Game.SetInGameFlg(new UserSaveData(""));
        Start("wait_sync");
        partner.Client.RoomClient.Disconnect();
        Wait(1);

        Label message = Scenes.Find<ModalWaitingScenario>()!.Message!;
        Assert.Contains("とうどうれいこさまだ", message.Text);
        Assert.Equal(1, message.Letters.Lines.Length);
    }

    /// <summary>The partner's game can end, or lose its line, right after both have agreed.</summary>
    [Fact]
    public void For_whom_the_game_waits_stands_on_the_list_of_endings_once_both_have_agreed_there()
    {
        partner.IsIdle = true;
        Start("wait_sync");
        Wait(1);
        UI.OpenEndingList(onResult: null);
        Wait(1);
        SceneObject notice = Scenes.Find<ModalWaitingScenario>()!.Notice!.SceneObject;
        Assert.False(notice.IsActive);

        Scenes.Find<FakeServer>()!.IsSlow = true;
        Game.RequestGroupGameStart(plovraId: 1, episodeId: 1, endingId: 1, isResume: false);
        Wait(0.1f);
        Assert.True(notice.IsActive);
    }

    [Fact]
    public void Who_has_lost_the_own_line_reads_that()
    {
        partner.IsIdle = true;
        Start("wait_sync");
        Wait(1);
        partner.Place.Close();
        Wait(2);
        Assert.Contains(MasterDataManager.I18N("LINE_RETURNS"), ReadScreen());
    }

    [Fact]
    public void The_time_of_a_choice_runs_once_both_see_it()
    {
        TakeFigures();
        partner.IsIdle = true;
        Start("choice(timeLimit:10)\n{\nA\n}");
        Wait(5);
        Assert.False(UI.GameEventTimer!.Timer!.IsStarted);

        partner.IsIdle = false;
        partner.Change = value => value with { Phase = StepPhase.Start };
        Wait(2);
        Assert.InRange(UI.GameEventTimer.Timer.RemainSec, 8, 10);
    }

    /// <summary>One of the two can pay for neither option, and the other one for both.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("", false)]
    [InlineData("ans:sefa", true)]
    [InlineData("ans:orrin", false)]
    public void Whoever_can_pay_for_nothing_reads_on_with_the_friend(string arguments, bool isOwnWish)
    {
        TakeFigures();
        UserDataManager.Instance.UserLocal.IsViewedBallonHelpPresent = true;
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Rubies = isOwnWish ? 2 : 0 });
        partner.Change = value => value.Phase is StepPhase.Start && !isOwnWish
            ? value with { Phase = StepPhase.Answered, Answer = ChoiceStep.ReadOn }
            : value;
        Start($"choice({arguments})\n{{\nTake the ferry @if(ferry)\n{{\n() You ride.\n}}\n}}\n() You stay.");
        if (isOwnWish)
        {
            Tap(Scenes.Find<ChoiceBtnItem>()!.ChoiceBtn!.SceneObject);
            Wait(1);
            Press("ok");
        }

        Wait(2);
        Assert.Equal("You stay.", Line);
        Assert.Equal(!isOwnWish, Scenes.Find<AnnounceNotice>() is not null);
    }

    [Fact]
    public void Whoever_is_asked_whether_to_read_on_hears_first_that_the_friend_does()
    {
        TakeFigures();
        UserDataManager.Instance.UserLocal.IsViewedBallonHelpPresent = true;
        MasterDataManager.Instance.LocalProducts.Add(7, new LocalProductData { ID = 7, Key = "ferry", Rubies = 2 });
        Start("choice\n{\nTake the ferry @if(ferry)\n{\n() You ride.\n}\n}\n() You stay.");
        Tap(Scenes.Find<ChoiceBtnItem>()!.ChoiceBtn!.SceneObject);
        Wait(1);
        partner.Change = static value => value with { Phase = StepPhase.Answered, Answer = ChoiceStep.ReadOn };
        Wait(1);
        Assert.EndsWith("reads on without choosing.", Scenes.Find<AnnounceNotice>()!.Message!.Text);
    }

    [Fact]
    public void A_question_in_a_dialog_is_over_once_both_have_taken_the_same()
    {
        Start("wait_input\nchoice\n{\nLeft\n{\n() Left.\n}\nRight\n{\n() Right.\n}\n}");
        ChoiceStartCommand question = Game.ActiveThread!.Commands.OfType<ChoiceStartCommand>().Single();
        partner.Change = value => value.Phase is StepPhase.Answered or StepPhase.Judged ? value with { Answer = question.Options[1].Id } : value;
        UI.OpenQuestion(question);
        Wait(1);
        Tap(Scenes.FindAll<ChoiceBtnItem>().First().ChoiceBtn!.SceneObject);
        Wait(1);
        Assert.Null(Line);

        Tap(Scenes.FindAll<ChoiceBtnItem>().Last().ChoiceBtn!.SceneObject);
        Wait(2);
        Assert.Equal("Right.", Line);
        Assert.True(UserDataManager.Instance.UserLocal.IsChoiced);
        Assert.False(GameUIManager.IsShowModal<HXUIModal>());
    }

    [Fact]
    public void The_story_stands_still_behind_a_menu_and_goes_on_when_that_leaves_with_the_wait_for_the_partner()
    {
        Make<GlobalSceneManager>().Enabled = false;
        partner.IsIdle = true;
        Start("wait_sync\n() One.\n() Two.");
        Game.ResumePlay();
        Wait(1);
        Press("BtnMenu");
        Wait(1);
        partner.IsIdle = false;
        Wait(2);
        Assert.Equal(("One.", true), (Line, UI.IsMenuEnd));

        ModalCommonMenu menu = ModalCommonMenu.Show()!;
        Wait(30);
        Assert.Equal("One.", Line);

        menu.Close();
        Wait(12);
        Assert.Equal("Two.", Line);
    }

    private void LetPartnerAsk(AskValue ask)
    {
        partner.Client.LocalPlayer!.Ask.Set(ask);
        Wait(1);
    }

    private static string[] ReadScreen() =>
        [.. Scenes.FindAll<Label>().Where(label => label.SceneObject.IsActiveInTree).Select(label => label.Text)];

    private static void TakeFigures()
    {
        UserDataManager.Instance.UserScenarioSaveDataIndividual = new() { Resource = new("sefa", "") };
        UserDataManager.Instance.PartnerUserScenarioSaveDataIndividual = new() { Resource = new("orrin", "") };
    }
}
