using Velmora.Wire;

namespace Velmora.Data.Master.Products;

/// <summary>An amount of rubies or tickets that the shop offers.</summary>
public sealed class ShopProductData
{
    /// <summary>The group of rubies among all that a player can own.</summary>
    public const int Rubies = 2;

    public const int Tickets = 3;

    public int ShopProductId { get; set; }

    public int AssetGroupId { get; set; }

    public string? Title { get; set; }

    public string? Description { get; set; }

    public string? Sku { get; set; }

    /// <summary>The price as it is shown.</summary>
    public string? Price { get; set; }

    public int Num { get; set; }

    /// <summary>What comes on top of <see cref="Num"/>.</summary>
    public int Bonus { get; set; }

    public bool DealFlg { get; set; }

    public static ShopProductData Unpack(WireValue value)
    {
        IReadOnlyList<WireValue> parts = value.AsList() ?? [];
        if (parts.Count is < 6 or 7 or 8)
            throw new FormatException("A product of the shop has six or nine parts.");

        bool hasAmounts = parts.Count > 6;
        return new ShopProductData
        {
            ShopProductId = parts[0].AsInt(),
            AssetGroupId = parts[1].AsInt(),
            Title = parts[2].AsText(),
            Description = parts[3].AsText(),
            Sku = parts[4].AsText(),
            Price = parts[5].AsText(),
            Num = hasAmounts ? parts[6].AsInt() : 0,
            Bonus = hasAmounts ? parts[7].AsInt() : 0,
            DealFlg = hasAmounts && parts[8].AsBool(),
        };
    }
}
