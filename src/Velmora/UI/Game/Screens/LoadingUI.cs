using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Screens;

/// <summary>Stands in front of the stage until an episode is ready, and tells how far its files are.</summary>
public sealed class LoadingUI : HXUIGameWindow
{
    /// <summary>What has come and what will, in megabytes.</summary>
    public Label? DataSize { get; set; }

    /// <summary>A whole number without a sign.</summary>
    public Label? PercentText { get; set; }

    /// <summary>The bar with everything that belongs to it. It shows once something is on its way.</summary>
    public SceneObject? ProgressBar { get; set; }

    /// <summary>Grows to the right within its parent.</summary>
    public LayoutTransform? Gauge { get; set; }

    public override void Init() => Progress(0);

    /// <summary>Shows how much is done, from 0 to 1.</summary>
    public void Progress(float rate)
    {
        ProgressBar!.IsActive = rate > 0;
        PercentText.SetText($"{MathF.Floor(rate * 100)}");
        Gauge!.AnchorMax = Gauge.AnchorMax with { X = rate };
    }

    /// <summary>Shows amounts given in kilobytes.</summary>
    public void DataProgress(int done, int total)
    {
        DataSize.SetText($"{ToMegabytes(done)}MB / {ToMegabytes(total)}MB");

        static double ToMegabytes(int kilobytes) => Math.Round(kilobytes / 1024.0, 2);
    }

    /// <summary>For episodes that have nothing to load.</summary>
    public void HideProgressBar() => ProgressBar!.IsActive = false;
}
