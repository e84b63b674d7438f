using Velmora.Wire;

namespace Velmora.Data.Master.Products;

/// <summary>An offer to exchange what the player has for something else.</summary>
public sealed class AssetExchangeData
{
    public int AssetId { get; set; }

    public int AssetGroupId { get; set; }

    public int AssetNum { get; set; }

    /// <summary>What the player gives.</summary>
    public int ExchangeAssetGroupId { get; set; }

    public int ExchangeAssetNum { get; set; }

    public string? Title { get; set; }

    public string? Description { get; set; }

    public static AssetExchangeData Unpack(WireValue value) => new()
    {
        AssetId = value.IntAt("asset_id"),
        AssetGroupId = value.IntAt("asset_group_id"),
        AssetNum = value.IntAt("asset_num"),
        ExchangeAssetGroupId = value.IntAt("ex_asset_group_id"),
        ExchangeAssetNum = value.IntAt("ex_asset_num"),
        Title = value.TextAt("title"),
        Description = value.TextAt("desc"),
    };
}
