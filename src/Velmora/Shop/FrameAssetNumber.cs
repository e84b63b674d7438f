using Velmora.Data.Master;
using Velmora.Engine.UI;

namespace Velmora.Shop;

/// <summary>An amount of rubies or tickets, such as a price.</summary>
public sealed class FrameAssetNumber : Component
{
    public SceneObject? AssetIconRuby { get; set; }

    public SceneObject? AssetIconTicket { get; set; }

    public Label? TextAssetNum { get; set; }

    /// <summary>Shows what something of a story costs.</summary>
    public void Show(LocalProductData product)
    {
        SetRubyFlag(product.IsForRubies);
        SetAssetNum(product.Price);
    }

    public void SetRubyFlag(bool isRuby)
    {
        AssetIconRuby!.IsActive = isRuby;
        AssetIconTicket!.IsActive = !isRuby;
    }

    public void SetAssetNum(int amount) => TextAssetNum.SetText($"{amount}");
}
