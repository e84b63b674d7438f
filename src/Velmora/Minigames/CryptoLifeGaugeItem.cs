using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.Minigames;

/// <summary>The tries that are left, and those that are gone.</summary>
public sealed class CryptoLifeGaugeItem : Component
{
    /// <summary>One for each life; no more can be shown.</summary>
    public List<Image> LifeItems { get; set; } = [];

    public Sprite? LifeOn { get; set; }

    public Sprite? LifeOff { get; set; }

    public void SetLile(int current, int max)
    {
        foreach ((int index, Image life) in LifeItems.Index())
        {
            life.SceneObject.IsActive = index < max;
            life.Sprite = index < current ? LifeOn : LifeOff;
        }
    }
}
