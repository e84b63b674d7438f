using Velmora.Data.User;
using Velmora.Minigames;
using Velmora.Minigames.Challenges;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Tests.Multiplayer;
using Velmora.UI.Framework.Widgets;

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

        Game.IsSolo = false;
    }

    [Theory]
    [InlineData(1, "Won.")]
    [InlineData(0, "Lost.")]
    public void Both_have_to_stop_the_light_in_time(int partnerResult, string line)
    {
        partner.Change = value => value.Phase is StepPhase.Result ? value with { Answer = partnerResult } : value;
        Start("timing_QTE(pointInterval:2, successRange:90, successAngle:-45)" + Outcome);
        while (Scenes.Find<CircleGauge>() is not { IsSweeping: true, IsSuccess: true })
            Step();

        Tap(414, 736);
        Wait(8);
        Assert.Equal(line, Line);
    }

    [Fact]
    public void Taps_of_both_fill_one_gauge()
    {
        partner.Change = value => value.Phase is StepPhase.Play ? value with { Detail = 3 } : value;
        Start("barrage_QTE(targetCount:5, timeLimit:5)" + Outcome);
        while (Scenes.Find<QTEBarrageItem>() is not { IsPlaying: true })
            Step();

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
        QTEBarrageItem challenge = null!;
        while (Scenes.Find<QTEBarrageItem>() is not { IsPlaying: true } found || (challenge = found) is null)
            Step();

        for (int tap = 0; tap < taps; tap++)
            Tap(414, 736);

        while (!challenge.SelfCountText!.SceneObject.IsActive)
            Step();

        bool[] shine = [.. new[] { challenge.SelfCountText, challenge.PartnerCountText! }.Select(count => count.Text!.Color == count.HiLightColor)];
        Assert.Equal(expected, shine switch { [true, true] => "both", [true, false] => "player", [false, true] => "friend", _ => "nobody" });
    }

    [Fact]
    public void Who_watches_a_lock_sees_the_dials_turn_and_takes_over_the_result()
    {
        bool isSolved = false;
        UserDataManager.Instance.UserScenarioSaveDataIndividual = new() { Resource = new("sefa", "") };
        UserDataManager.Instance.PartnerUserScenarioSaveDataIndividual = new() { Resource = new("orrin", "") };
        partner.Change = value => value.Phase is StepPhase.Input
            ? value with { Phase = isSolved ? StepPhase.Solved : StepPhase.Input, Answer = (int)CryptographAnswer.AnswerResult.CORRECT, Text = "B,A,A,C" }
            : value;
        Start("""
            cryptograph("dial_lock_data:A,B,C", "dial_lock_code:B,A,A,C", chara:orrin, time_limit:30)
            {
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

        isSolved = true;
        Wait(4);
        Assert.Equal("Open.", Line);
    }
}
