using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>One edition of a story's package: where its manifest is found, and the key that this is kept with.</summary>
public sealed class ManifestData
{
    public int plovra_id { get; set; }

    public string? url { get; set; }

    /// <summary>Names the manifest in the cache.</summary>
    public string? hash { get; set; }

    public string? encryption_key { get; set; }

    public string? version { get; set; }

    /// <summary>Rises with each edition.</summary>
    public int serial { get; set; }

    public static List<ManifestData> Unpack(WireValue list) => list.AsListOf(value => new ManifestData
    {
        plovra_id = value.IntAt("plovra_id"),
        url = value.TextAt("url"),
        hash = value.TextAt("hash"),
        encryption_key = value.TextAt("key"),
        version = value.TextAt("version"),
        serial = value.IntAt("serial"),
    });
}
