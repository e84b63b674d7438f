using Velmora.UI.Framework;

namespace Velmora.UI.Game;

/// <summary>Covers the whole screen with a colour.</summary>
public class FadeScreenUI : HXUIBase
{
    public enum FadeType
    {
        IN = 0,
        OUT = 1,
    }

    public enum FadeColor
    {
        WHITE = 0,
        BLACK = 1,
    }

    /// <summary>Uncovers or covers the screen within some seconds.</summary>
    public virtual void Fade(FadeType type, float seconds, Action? onFinish, FadeColor color) => onFinish?.Invoke();

    /// <summary>Covers the screen with a colour for a moment.</summary>
    public virtual void Flash(float r, float g, float b, Action? onFinish) => onFinish?.Invoke();
}
