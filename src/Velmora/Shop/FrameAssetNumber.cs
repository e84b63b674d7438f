using Velmora.Engine.UI;

namespace Velmora.Shop;

/// <summary>An amount of rubies or tickets, such as a price.</summary>
public sealed class FrameAssetNumber : Component
{
    public SceneObject? AssetIconRuby { get; set; }

    public SceneObject? AssetIconTicket { get; set; }

    public Label? TextAssetNum { get; set; }

    public void SetRubyFlag(bool isRuby)
    {
        AssetIconRuby!.IsActive = isRuby;
        AssetIconTicket!.IsActive = !isRuby;
    }

    public void SetAssetNum(int amount) => TextAssetNum.SetText($"{amount}");
}
