namespace Velmora.Data.Master.Products;

/// <summary>What the shop offers.</summary>
public sealed record ShopProductListResponse
{
    public IReadOnlyList<ShopProductData> ProductList { get; init; } = [];

    public IReadOnlyList<AssetExchangeData> ExchangeProductList { get; init; } = [];
}
