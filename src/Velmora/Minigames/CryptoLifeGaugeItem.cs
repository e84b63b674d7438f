using Velmora.Services;

namespace Velmora.Minigames;

/// <summary>The tries that are left, and those that are gone.</summary>
public sealed class CryptoLifeGaugeItem : Component
{
    /// <summary>One for each life; no more can be shown.</summary>
    public List<CryptoLifeItem> LifeItems { get; set; } = [];

    public void SetLile(int current, int max)
    {
        ServerLogContext.RemainLife = current;
        ServerLogContext.MissNum = max - current;
        foreach ((int index, CryptoLifeItem life) in LifeItems.Index())
        {
            life.SetState(
                index < current ? CryptoLifeItem.LifeState.ON
                : index < max ? CryptoLifeItem.LifeState.OFF
                : CryptoLifeItem.LifeState.NONE);
        }
    }
}
