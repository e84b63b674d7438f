using Velmora.Data.Master.Products;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.Shop;

/// <summary>A row of the shop: an amount, and what it costs.</summary>
public sealed class AssetShopProductItem : HXUIComponent
{
    public const string PARAM_PRODUCT = "ShopProductMasterData";

    /// <summary>A picture for the row; without one it has that of its template.</summary>
    public const string PARAM_ICON = "Icon";

    public Image? ImageRuby { get; set; }

    public Image? ImageTicket { get; set; }

    public Label? TextAssetNum { get; set; }

    public Label? TextPrice { get; set; }

    public override void Init()
    {
        ShopProductData? product = GetParameter<ShopProductData>(PARAM_PRODUCT);
        TextAssetNum.SetText(product is null ? "" : $"x{product.Num + product.Bonus}");
        TextPrice.SetText(product?.Price ?? "");
        ShowPicture(ImageRuby!, product?.AssetGroupId == ShopProductData.Rubies);
        ShowPicture(ImageTicket!, product?.AssetGroupId == ShopProductData.Tickets);
    }

    private void ShowPicture(Image image, bool isShown)
    {
        image.SceneObject.IsActive = isShown;
        image.Sprite = GetParameter<Sprite>(PARAM_ICON) ?? image.Sprite;
    }
}
