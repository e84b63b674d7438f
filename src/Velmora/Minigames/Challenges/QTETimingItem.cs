using System.Collections;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Framework.Widgets;

namespace Velmora.Minigames.Challenges;

/// <summary>
/// A light runs round a ring; the player stops it while it is in the bright arc. There is no hurry. Where the story has a beam of its
/// own, that one swings over the screen in place of the ring.
/// </summary>
public sealed class QTETimingItem : QTEItem
{
    private const float FadeTime = 0.15f;

    /// <summary>Seconds in which the player sees where the light stands.</summary>
    private const float FreezeTime = 1;

    /// <summary>How far from the arc, in degrees, the outer ring begins to close.</summary>
    private const float CloseFrom = 120;

    /// <summary>Who turns pages has not seen the light yet: a press counts only when so many seconds have passed without one.</summary>
    private const float Pause = 0.7f;

    /// <summary>Who still presses after so many seconds has seen the light, and means it.</summary>
    private const float LongestDoubt = 3;

    private bool isStarted;
    private double startedAt;
    private double calmSince;

    public CircleGauge? CircleGauge { get; set; }

    public QTETouchAreaItem? TouchArea { get; set; }

    public QTESearchlight? Searchlight { get; set; }

    /// <summary>All that is to be seen of the ring.</summary>
    public SceneObject? Ring { get; set; }

    /// <summary>Closes on the gauge while the light comes near to the middle of the arc.</summary>
    public Image? ClosingRing { get; set; }

    /// <summary>Says "press"; it lights up while a press would win.</summary>
    public Image? Finger { get; set; }

    /// <summary>The light itself, and what lights up when it was stopped in time.</summary>
    public Image? Light { get; set; }

    public SceneObject? Flash { get; set; }

    /// <summary>The colour of all that says that a press would win.</summary>
    public Color HitColor { get; set; }

    /// <summary>The light's colour when it was stopped in the wrong place.</summary>
    public Color MissColor { get; set; }

    private bool HasBeam => Param.Picture.Length > 0;

    /// <summary>The middle of the bright arc.</summary>
    private float Middle => CircleGauge!.FillAngle + (CircleGauge.FillAmount / 2);

    public override void Init()
    {
        base.Init();
        CircleGauge!.FillAmount = Param.SuccessRange;
        CircleGauge.FillAngle = Param.SuccessAngle;
        CircleGauge.StickAroundTime = Param.PointInterval;
        CircleGauge.ResetAround();
        TouchArea!.OnTouch = OnTouch;
        Flash!.IsActive = false;
        if (HasBeam)
        {
            Ring!.IsActive = false;
            Searchlight!.Show(Param.Picture, Param.Target, Middle);
        }

        StartTask(Begin());
    }

    protected override void OnLateFrame()
    {
        if (IsActionStarted)
            return;

        if (HasBeam)
        {
            Searchlight!.Point(CircleGauge!.StickAngle, CircleGauge.IsSuccess);
            return;
        }

        float distance = Math.Min(1, Math.Abs(CircleGauge!.StickAngle - Middle) / CloseFrom);
        ClosingRing!.Transform.LocalScale = new(1 + distance, 1 + distance, 1);
        ClosingRing.Color = (CircleGauge.IsSuccess ? HitColor : Color.White).WithAlpha((1 - distance) * (1 - distance));
        Finger!.Color = CircleGauge.IsSuccess ? HitColor : Color.White.WithAlpha(0.35f);
    }

    protected override IEnumerator CoDelayAction(float seconds)
    {
        yield return base.CoDelayAction(seconds);
        yield return Tween.Alpha(CircleGauge!.SceneObject, 0, FadeTime, ease: Ease.Linear);
    }

    private IEnumerator Begin()
    {
        yield return Tween.Value(
            SceneObject, 0, 1, FadeTime, alpha => CircleGauge!.SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = alpha, ease: Ease.Linear);

        CircleGauge!.StartAround();
        isStarted = true;
        startedAt = calmSince = Clock.Time;
    }

    private void OnTouch()
    {
        if (!isStarted || IsActionStarted)
            return;

        bool isMeant = Clock.Time >= Math.Min(calmSince + Pause, startedAt + LongestDoubt);
        calmSince = Clock.Time;
        if (!isMeant)
            return;

        CircleGauge!.StopAround();
        PlaySe("Hit");
        if (HasBeam)
            Searchlight!.Stop(CircleGauge.IsSuccess);

        if (CircleGauge.IsSuccess)
        {
            Flash!.IsActive = true;
            Tween.PunchScale(CircleGauge.SceneObject, new(0.06f, 0.06f, 0), 0.4f);
        }
        else
        {
            Light!.Color = MissColor;
            ClosingRing!.SceneObject.IsActive = false;
            Tween.Shake(CircleGauge.SceneObject, new(10, 6, 0), 0.3f);
        }

        OnAction(CircleGauge.IsSuccess, FreezeTime);
    }
}
