using Velmora.Core.Constants;
using Velmora.Minigames.Challenges;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework.Widgets;
using Velmora.UI.Game;
using Velmora.UI.Game.Menu;

namespace Velmora.Tests.Minigames;

public sealed class ChallengeTests : MinigameTest
{
    private const string Outcome = """

        if(exp:SYS_QTE_RESULT==1)
        {
        () Won.
        }
        () Lost.
        """;

    [Theory]
    [InlineData(true, "Won.")]
    [InlineData(false, "Lost.")]
    public void The_story_knows_whether_the_light_was_stopped_in_the_arc(bool isInTime, string line)
    {
        Start("timing_QTE(pointInterval:2, successRange:90, successAngle:-45)" + Outcome);
        Wait(1);
        CircleGauge gauge = Scenes.Find<CircleGauge>()!;
        StepUntil(() => gauge.IsSuccess == isInTime);
        Tap(414, 736);
        Wait(3);
        Assert.Equal(line, Line);
    }

    [Theory]
    [InlineData("timing_QTE(pointInterval:2, successRange:90, successAngle:-45)", true, "Won.")]
    [InlineData("timing_QTE(pointInterval:2, successRange:90, successAngle:-45)", false, "Lost.")]
    [InlineData("barrage_QTE(targetCount:1, timeLimit:5)", true, "Won.")]
    [InlineData("barrage_QTE(targetCount:2, timeLimit:5)", false, "Lost.")]
    public void Whoever_leaves_while_the_outcome_is_shown_comes_back_to_it(string challenge, bool isInTime, string line)
    {
        Start(challenge + Outcome);
        StepUntil(() => Scenes.Find<QTEBarrageItem>() is { IsPlaying: true } || Scenes.Find<CircleGauge>() is { } gauge && gauge.IsSuccess == isInTime);
        Tap(414, 736);
        StepUntil(() => UI.GameEventTimer!.Timer is not { IsStarted: true, IsStopped: false });
        ComeBack(challenge + Outcome);
        Assert.Equal(line, Line);
    }

    [Theory]
    [InlineData("barrage_QTE(targetCount:2, timeLimit:5)")]
    [InlineData("choice(timeLimit:5)\n{\nStay\n{\n}\n}")]
    [InlineData("cryptograph(\"dial_lock_data:A,B\", \"dial_lock_code:A,A,A,B\", time_limit:5)\n{\n}")]
    public void Nothing_that_asks_for_an_answer_in_time_begins_behind_the_menu(string question)
    {
        Start($"wait(2)\n{question}\n() Too late.");
        ModalCommonMenu menu = ModalCommonMenu.Show()!;
        Wait(20);
        menu.Hide();
        Wait(4);
        Assert.Null(Line);
        Assert.InRange(UI.GameEventTimer!.Timer!.RemainSec, 1, 5);
    }

    [Fact]
    public void A_challenge_that_a_template_begins_anew_has_all_of_its_taps_and_time_again()
    {
        Start("barrage_QTE(targetCount:2, timeLimit:5)" + Outcome);
        Wait(7);
        Tap(414, 736);
        Scenes.Find<QTEPageWindow>()!.Restart();
        Wait(7);
        Tap(414, 736);
        Assert.True(Scenes.Find<QTEBarrageItem>()!.IsPlaying);

        Tap(414, 736);
        Wait(2);
        Assert.Equal("Won.", Line);
    }

    [Fact]
    public void A_tap_too_many_on_the_text_before_loses_nothing()
    {
        Start("() Now!\ntiming_QTE(pointInterval:2, successRange:20, successAngle:-45)" + Outcome);
        Tap(414, 736);
        Wait(0.5f);
        Tap(414, 736);
        Wait(3);
        Assert.Null(Line);

        Tap(414, 736);
        Wait(3);
        Assert.NotNull(Line);
    }

    [Fact]
    public void Who_still_turns_pages_by_Enter_uses_up_no_try()
    {
        Start("() Now!\ntiming_QTE(pointInterval:2, successRange:90, successAngle:-45)" + Outcome);
        for (int i = 0; i < 7; i++)
        {
            Backend.Next.Keys.Add(Key.Enter);
            Wait(0.2f);
            Backend.Next.Keys.Clear();
            Wait(0.2f);
        }

        Wait(3);
        Assert.Null(Line);
    }

    [Fact]
    public void Who_never_stops_pressing_is_heard_in_the_end()
    {
        Start("() Now!\ntiming_QTE(pointInterval:2, successRange:90, successAngle:-45)" + Outcome);
        for (int i = 0; i < 10; i++)
        {
            Tap(414, 736);
            Wait(0.4f);
        }

        Assert.NotEqual(true, Scenes.Find<CircleGauge>()?.IsSweeping);
    }

    [Fact]
    public void Whoever_taps_on_after_the_time_is_up_skips_nothing_of_what_comes_then()
    {
        Start("barrage_QTE(targetCount:99, timeLimit:5)" + Outcome + "\n() Later.");
        for (int i = 0; i < 50; i++)
        {
            Tap(414, 736);
            Wait(0.2f);
        }

        Wait(2);
        Assert.Equal("Lost.", Line);
    }

    [Fact]
    public void All_clicks_of_a_slow_frame_count()
    {
        Start("barrage_QTE(targetCount:4, timeLimit:5)" + Outcome);
        Wait(3);
        Backend.Next.Presses = 3;
        Press(414, 736);
        Release();
        Assert.Equal(3 / 8f, Scenes.Find<QTEGaugeBar>()!.Sides[0].FillAmount);
    }

    [Fact]
    public void Whoever_drags_instead_of_tapping_is_told_to_tap()
    {
        Start("barrage_QTE(targetCount:4, timeLimit:9)" + Outcome);
        Wait(3.5f);
        QTEBarrageItem item = Scenes.Find<QTEBarrageItem>()!;
        Assert.True(item.Invitation!.IsActive);

        Press(200, 700);
        Step();
        Assert.False(item.Invitation.IsActive);

        Wait(1.1f);
        Assert.True(item.Invitation.IsActive);
    }

    [Fact]
    public void Each_tap_counts_in_its_own_frame_and_the_last_one_wins()
    {
        Start("barrage_QTE(targetCount:4, timeLimit:5)" + Outcome);
        Tap(414, 736);
        Wait(3);
        QTEGaugeBar gauge = Scenes.Find<QTEGaugeBar>()!;
        Assert.Equal(0, gauge.Sides[0].FillAmount);

        Press(200, 700);
        Assert.Equal(1 / 8f, gauge.Sides[0].FillAmount);
        Assert.Single(Scenes.FindAll<QTEHitEffect>());
        Steps(5);
        Release();
        Assert.Equal(1 / 8f, gauge.Sides[0].FillAmount);

        for (int i = 0; i < 3; i++)
            Tap(600, 900);

        Wait(2);
        Assert.Equal("Won.", Line);
        Assert.False(UI.GameEventTimer!.Timer!.IsStarted);
    }

    [Fact]
    public void Too_few_taps_in_time_lose()
    {
        Game.SetSystemScenarioFlag(ScenarioSystemVariableNames.QteResult, true);
        Start("barrage_QTE(targetCount:4, timeLimit:5)" + Outcome);
        Wait(3);
        Tap(414, 736);
        Wait(5);
        for (int i = 0; i < 4; i++)
            Tap(414, 736);

        Wait(2);
        Assert.Equal("Lost.", Line);
    }

    [Fact]
    public void A_challenge_goes_on_with_the_taps_and_the_time_that_were_left()
    {
        const string Script = "() Pull!\nbarrage_QTE(targetCount:4, timeLimit:8)" + Outcome;
        Start(Script);
        Tap(414, 736);
        Wait(8);
        Tap(414, 736);
        Tap(414, 736);
        ComeBack(Script);

        Tap(414, 736);
        Wait(4);
        Assert.InRange(UI.GameEventTimer!.Timer!.RemainSec, 1, 3);
        Tap(414, 736);
        Tap(414, 736);
        Wait(2);
        Assert.Equal("Won.", Line);
    }

    [Fact]
    public void A_tap_on_a_dialog_is_no_tap_of_the_challenge()
    {
        Start("barrage_QTE(targetCount:1)" + Outcome);
        Wait(3);
        ModalMessage.Show("The disk is full.", null);
        Wait(1);
        Press("ok");
        Wait(3);
        Assert.Null(Line);

        Tap(414, 736);
        Wait(3);
        Assert.Equal("Won.", Line);
    }
}
