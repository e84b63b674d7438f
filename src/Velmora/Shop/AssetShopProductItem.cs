using Velmora.Data.Master.Products;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.Shop;

/// <summary>A row of the shop: an amount, and what it costs.</summary>
public sealed class AssetShopProductItem : HXUIComponent
{
    public const string PARAM_PRODUCT = "ShopProductMasterData";

    public SceneObject? ImageRuby { get; set; }

    public SceneObject? ImageTicket { get; set; }

    public Label? TextAssetNum { get; set; }

    public Label? TextPrice { get; set; }

    public override void Init()
    {
        ShopProductData? product = GetParameter<ShopProductData>(PARAM_PRODUCT);
        TextAssetNum.SetText(product is null ? "" : $"x{product.Num + product.Bonus}");
        TextPrice.SetText(product?.Price ?? "");
        ImageRuby!.IsActive = product?.AssetGroupId == ShopProductData.Rubies;
        ImageTicket!.IsActive = product?.AssetGroupId == ShopProductData.Tickets;
    }
}
