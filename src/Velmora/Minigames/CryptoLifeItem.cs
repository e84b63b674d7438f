using Velmora.Core.Util.Display;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.Minigames;

/// <summary>A small lamp that burns as long as its life is left.</summary>
public sealed class CryptoLifeItem : Component
{
    private LifeState state;
    private Tween? fading;

    public enum LifeState
    {
        /// <summary>There is no such life.</summary>
        NONE = 0,
        ON = 1,
        OFF = 2,
    }

    /// <summary>The light, over the dark lamp.</summary>
    public Image? ImageLifeOn { get; set; }

    /// <summary>A lamp that burned before goes out under the player's eyes.</summary>
    public void SetState(LifeState newState)
    {
        SceneObject.IsActive = newState is not LifeState.NONE;
        if (state is LifeState.ON && newState is LifeState.OFF)
        {
            fading = Tween.Alpha(ImageLifeOn!.SceneObject, 0, 0.5f, () => ImageLifeOn!.SceneObject.IsActive = false, ease: Ease.InOutQuad);
            Tween.PunchRotation(SceneObject, new(0, 0, 14), 0.6f);
        }
        else if (state != newState)
        {
            fading?.Stop();
            ImageLifeOn!.SetAlpha(1);
            ImageLifeOn!.SceneObject.IsActive = newState is LifeState.ON;
        }

        state = newState;
    }
}
