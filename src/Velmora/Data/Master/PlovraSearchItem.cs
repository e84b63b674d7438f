using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>A story that a search has found.</summary>
public sealed class PlovraSearchItem
{
    public int PlovraId { get; set; }

    public string? title { get; set; }

    public string? comment { get; set; }

    public int NewFlg { get; set; }

    public string? PackageName { get; set; }

    public static PlovraSearchItem Unpack(WireValue value) => new()
    {
        PlovraId = value.IntAt("plovra_id"),
        title = value.TextAt("title"),
        comment = value.TextAt("comment"),
        NewFlg = value.IntAt("new_flg"),
        PackageName = value.TextAt("package_name"),
    };
}
