using System.Collections;
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tasks;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Scenario.Running;
using Velmora.Services;
using Velmora.UI.Game;
using Velmora.UI.Game.Hud;

namespace Velmora.Minigames.Challenges;

/// <summary>The player taps as often as is asked for, after a countdown, before the time is up. Two players tap together.</summary>
public sealed partial class QTEBarrageItem : QTEItem
{
    private const int CountDownSec = 3;
    private const int EffectCount = 10;
    private const float DegreesPerTap = 45;

    /// <summary>Seconds in which the player sees how many taps it were.</summary>
    private const float ResultTime = 1.5f;

    /// <summary>Whoever still taps then would skip what the story says of it: that comes after so many seconds without a tap.</summary>
    private const float Pause = 0.5f;

    /// <summary>So many seconds later it comes all the same.</summary>
    private const float LongestPause = 3;

    /// <summary>Whoever holds or drags instead of tapping is told again after so many seconds.</summary>
    private const float InvitationDelay = 1;

    private QteHitEffectPool? hitEffectPool;
    private GameEventTimer.Countdown? outerCountdown;
    private QTEBarrageState state;
    private double lastTouch = double.NegativeInfinity;

    private enum QTEBarrageState
    {
        CountDown,
        Play,
        Result,
    }

    public QTETouchAreaItem? TouchArea { get; set; }

    public Label? CountDownObject { get; set; }

    public QTEGaugeBar? HpGauge { get; set; }

    /// <summary>What the story lets the player turn.</summary>
    public Image? Wheel { get; set; }

    /// <summary>Says "tap" while the player does not.</summary>
    public SceneObject? Invitation { get; set; }

    public QTEHitEffect? HitEffectTemplate { get; set; }

    public QTEPlayerCountText? SelfCountText { get; set; }

    /// <summary>Sounds of the interface: a tap, the last one that was needed, the end of the time.</summary>
    public string SeAttack { get; set; } = "";

    public string SeFinish { get; set; } = "";

    public string SeTimeout { get; set; } = "";

    /// <summary>True while taps count.</summary>
    public bool IsPlaying => state is QTEBarrageState.Play;

    private static GameEventTimer? EventTimer => GameUIManager.FindInstance()?.GameEventTimer.Alive();

    private bool IsTimed => Param.TimeLimit > 0;

    private int Taps => Param.Progress.Taps + partnerTaps;

    private int CurrentTargetCount => Param.TargetCount - Taps;

    public override void Init()
    {
        base.Init();
        hitEffectPool = new QteHitEffectPool(EffectCount, HitEffectTemplate!);
        HpGauge!.Setup(Param.TargetCount, CurrentTargetCount);
        SelfCountText!.Show(false);
        Wheel!.Sprite = StoryPicture.Load(Param.Picture);
        Wheel.SceneObject.IsActive = Wheel.Sprite is not null;
        TouchArea!.OnTouch = OnTouch;
        outerCountdown = IsTimed ? EventTimer?.PutAside(Param.Progress) : null;
        StartTask(PartnerLink.IsPair ? PlayTogether() : Begin());
    }

    public override void OnFinal()
    {
        ServerLogContext.QTERemainTime = IsTimed ? $"{EventTimer?.Timer?.RemainSec}" : null;
        ServerLogContext.QTELimitTime = IsTimed ? $"{Param.TimeLimit}" : null;
        ServerLogContext.RequiredTapNum = Param.TargetCount;
        ServerLogContext.TapNum = Param.Progress.Taps;
        ServerLogContext.MemberTapNum = partnerTaps;
        ServerLogContext.TotalTapNum = Taps;
        if (IsTimed && EventTimer is { } holder)
        {
            holder.Timer?.OnTimeIsUp.Remove(OnTimeIsUp);
            holder.PutBack(outerCountdown);
        }

        base.OnFinal();
    }

    protected override IEnumerator CoDelayAction(float seconds)
    {
        yield return base.CoDelayAction(seconds);
        double latest = Clock.Time + LongestPause;
        while (Clock.Time < Math.Min(lastTouch + Pause, latest))
            yield return null;
    }

    protected override void OnFrame()
    {
        Invitation!.IsActive = IsPlaying && Clock.Time > lastTouch + InvitationDelay;
        ShowPartnerTaps();
    }

    private IEnumerator Begin()
    {
        yield return ShowCountDown();
        state = QTEBarrageState.Play;
        if (IsTimed)
            EventTimer?.Join(Param.TimeLimit, EventTimer.ChoiceSelectRoot, OnTimeIsUp);
    }

    private IEnumerator ShowCountDown()
    {
        CountDownObject!.SceneObject.IsActive = true;
        for (int left = CountDownSec; left > 0; left--)
        {
            CountDownObject.Text = $"{left}";
            Tween.ScaleFrom(CountDownObject.SceneObject, new(1.6f, 1.6f, 1), 0.3f, ease: Ease.OutBack);
            PlaySe("Tick");
            yield return Wait.Seconds(1);
        }

        CountDownObject.SceneObject.IsActive = false;
        PlaySe("Confirm");
    }

    private void OnTouch()
    {
        lastTouch = Clock.Time;
        if (!IsPlaying)
            return;

        Param.Progress.Taps++;
        step?.Tap();
        ShowHit(TouchArea!.TouchPosition);
        ShowProgress();
    }

    private void ShowHit(Vector2 position)
    {
        if (((LayoutTransform)HitEffectTemplate!.Transform.Parent!).ScreenToLocal(position) is { } place)
            hitEffectPool!.Show(place);
    }

    /// <summary>Shows what a tap has brought. The last one that was needed ends the challenge.</summary>
    private void ShowProgress()
    {
        HpGauge!.SetValue(CurrentTargetCount);
        HpGauge.Punch();
        TurnWheel();
        PlaySe(SeAttack);
        if (CurrentTargetCount > 0)
            return;

        if (IsTimed)
            EventTimer?.Timer?.StopTimer();

        Decide(isSuccess: true);
    }

    private void TurnWheel()
    {
        const string TurnName = "turn";
        Tween.Stop(Wheel!.SceneObject, TurnName);
        Tween.Value(
            Wheel.SceneObject,
            Wheel.Transform.LocalAngle,
            -Taps * DegreesPerTap,
            0.25f,
            angle => Wheel.Transform.LocalAngle = angle,
            name: TurnName,
            ease: Ease.OutBack);
    }

    private void OnTimeIsUp()
    {
        if (IsPlaying)
            Decide(isSuccess: false);
    }

    /// <summary>Of two players, one has the last word.</summary>
    private void Decide(bool isSuccess)
    {
        state = QTEBarrageState.Result;
        if (step is null)
            Finish(isSuccess);
        else
            step.Finish(isSuccess);
    }

    private void Finish(bool isSuccess)
    {
        // The count stands in front of it.
        Wheel!.Color = Color.White.WithAlpha(0.2f);
        SelfCountText!.SetCount(Param.Progress.Taps);
        SelfCountText.ChangeColor(isSuccess && Param.Progress.Taps >= partnerTaps);
        SelfCountText.Show(true);
        if (step is not null)
            ShowPartnerCount(isSuccess);

        PlaySe(isSuccess ? SeFinish : SeTimeout);
        OnAction(isSuccess, ResultTime);
    }
}
