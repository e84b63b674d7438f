using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.Shop;

/// <summary>The pause that takes the place of a video: a lamp that swings, a bar that fills, and a way out.</summary>
public sealed class ModalRewardedVideo : HXUIModal
{
    private float elapsed;

    /// <summary>Seconds until the reward is earned.</summary>
    public float Duration { get; set; } = 8;

    public Image? Progress { get; set; }

    /// <summary>Hears once whether the video was seen to its end, also when the scene leaves under it.</summary>
    public Action<bool>? Ended { get; set; }

    protected override void OnFrame()
    {
        if (IsClosing || IsCovered)
            return;

        elapsed += Clock.RealDeltaTime;
        Progress!.FillAmount = elapsed / Duration;
        if (elapsed >= Duration)
            Close();
    }

    protected override void OnDestroyed() => Ended?.Invoke(elapsed >= Duration);

    private void OnSkip() => Close();
}
