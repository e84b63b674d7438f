using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>A row of stories on the first page.</summary>
public sealed class TopPlovraGroup
{
    public string? Name { get; set; }

    public int DisplayType { get; set; }

    public List<Dictionary<string, int>> BannerList { get; } = [];

    public static TopPlovraGroup Unpack(WireValue value)
    {
        var group = new TopPlovraGroup { Name = value.TextAt("name"), DisplayType = value.IntAt("type") };
        group.BannerList.AddRange(value.Find("banner_list")?.AsListOf(ReadBanner) ?? []);
        return group;
    }

    public static Dictionary<string, int> MakeBanner(int plovraId, int episodeId, int thumbnailTypeId) => new()
    {
        ["plovra_id"] = plovraId,
        ["episode_id"] = episodeId,
        ["thumbnail_type_id"] = thumbnailTypeId,
    };

    private static Dictionary<string, int> ReadBanner(WireValue value) =>
        MakeBanner(ReadNumber(value, "pv"), ReadNumber(value, "ep"), ReadNumber(value, "thumb"));

    private static int ReadNumber(WireValue banner, string key) =>
        banner.Find(key)?.AsInt() ?? throw new FormatException($"A banner lacks \"{key}\".");
}
