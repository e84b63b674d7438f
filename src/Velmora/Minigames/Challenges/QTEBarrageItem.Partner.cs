using System.Collections;
using System.Numerics;
using Velmora.Data.Master;
using Velmora.Engine.Drawing;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Running;

namespace Velmora.Minigames.Challenges;

// Two players tap into one gauge.
public sealed partial class QTEBarrageItem
{
    /// <summary>Further taps of one frame are counted, but not shown.</summary>
    private const int MostHitsShown = 5;

    private RapidTapStep? step;
    private int partnerTaps;

    /// <summary>The player sees something happen, and needs not be told whom they wait for.</summary>
    private bool isBusy;

    public QTEPlayerCountText? PartnerCountText { get; set; }

    private IEnumerator PlayTogether()
    {
        step = new RapidTapStep(PartnerLink.Controller.Steps, PartnerLink.Controller.Pair)
        {
            Target = Param.TargetCount,
            CountDown = BeginAttempt,
            TellBreak = TellBreak,
        };
        yield return PartnerLink.WaitForPartner(step.Run(), () => !isBusy && !IsPlaying);
        if (step.Counts is var (own, partner))
            (Param.Progress.Taps, partnerTaps) = (own, partner);

        Finish(step.HasWon);
    }

    /// <summary>Each attempt has all its time, and no tap of the one before.</summary>
    private IEnumerator BeginAttempt()
    {
        isBusy = true;
        partnerTaps = Param.Progress.Taps = 0;
        Param.Progress.SecondsPassed = 0;
        HpGauge!.SetValue(Param.TargetCount);
        if (IsTimed)
        {
            EventTimer?.Timer?.OnTimeIsUp.Remove(OnTimeIsUp);
            EventTimer?.Timer?.ResetTimer();
        }

        yield return Begin();
        isBusy = false;
    }

    private IEnumerator TellBreak(bool mayTryAgain)
    {
        state = QTEBarrageState.CountDown;
        EventTimer?.Timer?.StopTimer();
        while (PartnerLink.IsPartnerAway)
            yield return null;

        isBusy = true;
        bool isRead = false;
        GlobalSceneManager.ShowMessageModal(
            MasterDataManager.I18N(mayTryAgain ? "QTE_BARRAGE_ERR_1" : "QTE_BARRAGE_ERR_2"), MasterDataManager.I18N("CHALLENGE_BROKEN"), () => isRead = true);
        while (!isRead)
            yield return null;

        isBusy = false;
    }

    private void ShowPartnerTaps()
    {
        int taps = Math.Min(step?.PartnerTaps ?? 0, Param.TargetCount);
        if (!IsPlaying || taps <= partnerTaps)
            return;

        // Where the partner's finger was, nobody knows here.
        for (int hit = partnerTaps; hit < Math.Min(taps, partnerTaps + MostHitsShown); hit++)
            ShowHit(Screen.Size * new Vector2(0.1f + (0.8f * Random.Shared.NextSingle()), 0.1f + (0.8f * Random.Shared.NextSingle())));

        partnerTaps = taps;
        ShowProgress();
    }

    private void ShowPartnerCount(bool isSuccess)
    {
        PartnerCountText!.Text!.Text = $"{PartnerName.Current} {partnerTaps}";
        PartnerCountText.ChangeColor(isSuccess && partnerTaps >= Param.Progress.Taps);
        PartnerCountText.Show(true);
    }
}
