using System.Globalization;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Screens;

/// <summary>Stands in front of the stage until an episode is ready, and tells how far its files are.</summary>
public sealed class LoadingUI : HXUIGameWindow
{
    private const float FadeSeconds = 0.3f;

    /// <summary>The bar takes at least this long from one end to the other, however fast the files come.</summary>
    private const float FillSeconds = 0.8f;

    private float rate;
    private float shownRate;
    private bool isBarHidden;

    /// <summary>What has come and what will, in megabytes.</summary>
    public Label? DataSize { get; set; }

    /// <summary>A whole number without a sign.</summary>
    public Label? PercentText { get; set; }

    /// <summary>The bar with everything that belongs to it. It shows once something is on its way.</summary>
    public SceneObject? ProgressBar { get; set; }

    /// <summary>Grows to the right within its parent.</summary>
    public LayoutTransform? Gauge { get; set; }

    /// <summary>True when the bar has reached its end.</summary>
    public bool IsFull => shownRate >= 1;

    public override void Open()
    {
        base.Open();
        rate = shownRate = 0;
        ShowRate();
        SceneObject.GetComponent<CanvasGroup>()?.Alpha = 0;
        Tween.Alpha(SceneObject, 1, FadeSeconds);
    }

    /// <summary>Lets the story come through, and leaves with its pictures.</summary>
    public override void Hide() => Tween.Alpha(SceneObject, 0, FadeSeconds, () =>
    {
        SceneObject.Destroy();
        Resources.ReleaseUnused();
    });

    /// <summary>Tells how much is done, from 0 to 1. The bar follows evenly.</summary>
    public void Progress(float rate) => this.rate = Math.Clamp(rate, 0, 1);

    /// <summary>Shows amounts given in kilobytes. Of very little there is nothing to tell.</summary>
    public void DataProgress(int done, int total)
    {
        DataSize.SetText(ToMegabytes(total) is not "0.0" and var all ? $"{ToMegabytes(done)} MB / {all} MB" : "");

        static string ToMegabytes(int kilobytes) => (kilobytes / 1024.0).ToString("0.0", CultureInfo.InvariantCulture);
    }

    /// <summary>All files are here: what the player still waits for has no measure. The bar does not come back.</summary>
    public void HideProgressBar()
    {
        isBarHidden = true;
        ShowRate();
    }

    protected override void OnFrame()
    {
        if (shownRate == rate)
            return;

        shownRate = Math.Min(rate, shownRate + (Clock.RealDeltaTime / FillSeconds));
        ShowRate();
    }

    private void ShowRate()
    {
        ProgressBar!.IsActive = shownRate > 0 && !isBarHidden;
        PercentText.SetText($"{MathF.Floor(shownRate * 100)}");
        Gauge!.AnchorMax = Gauge.AnchorMax with { X = shownRate };
    }
}
