using System.Collections;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.Minigames.Challenges;

/// <summary>Fades one of two pictures in and out.</summary>
public sealed class QTETimingResultItem : QTEResultItem
{
    private const float FadeTime = 0.15f;

    public CanvasGroup? SuccessImage { get; set; }

    public CanvasGroup? MissImage { get; set; }

    protected override IEnumerator Show()
    {
        SuccessImage!.Alpha = MissImage!.Alpha = 0;
        SceneObject picture = (Param.IsSuccess ? SuccessImage : MissImage).SceneObject;
        Tween.ScaleFrom(picture, new(0.7f, 0.7f, 1), 0.25f, ease: Ease.OutBack);
        yield return Tween.Alpha(picture, 1, FadeTime, ease: Ease.Linear);
        yield return base.Show();
        yield return Tween.Alpha(picture, 0, FadeTime, ease: Ease.Linear);
    }
}
