using Velmora.Wire;

namespace Velmora.Data.Master.Products;

/// <summary>A banner for another story.</summary>
public sealed class AdData
{
    public string? Url { get; set; }

    /// <summary>The key of the banner's title among the texts.</summary>
    public string? Title { get; set; }

    public string? Detail { get; set; }

    /// <summary>The address of the picture.</summary>
    public string? Image { get; set; }

    public string? PackageName { get; set; }

    /// <summary>How often the banner is chosen, compared with the others.</summary>
    public int Weight { get; set; }

    public List<string?> AtList { get; set; } = [];

    public static AdData Unpack(WireValue value) => new()
    {
        Url = value.TextAt("url"),
        Title = value.TextAt("title_key"),
        Detail = value.TextAt("detail_key"),
        Image = value.TextAt("image"),
        PackageName = value.TextAt("package_name"),
        Weight = value.IntAt("weight"),
        AtList = value.Find("at")?.AsListOf(place => place.AsText()) ?? [],
    };
}
