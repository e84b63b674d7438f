using Velmora.Engine.Tweens;
using Velmora.Engine.UI;

namespace Velmora.Minigames.Challenges;

/// <summary>Closes a ring from both sides, as the taps that are still needed become fewer.</summary>
public sealed class QTEGaugeBar : Component
{
    private int max;

    /// <summary>The two sides; each fills half of the ring.</summary>
    public List<Image> Sides { get; set; } = [];

    /// <summary>Glows ever more.</summary>
    public Image? Glow { get; set; }

    public void Setup(int max, int value)
    {
        this.max = max;
        SetValue(value);
    }

    /// <summary>Shows a number of taps that are still needed.</summary>
    public void SetValue(int value)
    {
        float done = max > 0 ? Math.Clamp(1 - ((float)value / max), 0, 1) : 0;
        Sides.ForEach(side => side.FillAmount = done / 2);
        Glow?.Color = Glow.Color.WithAlpha(done * 0.8f);
    }

    /// <summary>Gives way to a tap, and springs back.</summary>
    public void Punch() => Tween.PunchScale(SceneObject, new(-0.05f, -0.05f, 0), 0.25f);

    public void Show(bool isShown) => SceneObject.IsActive = isShown;
}
