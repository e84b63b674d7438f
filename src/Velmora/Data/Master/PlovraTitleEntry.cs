using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>A title, and the number of the story that came with it.</summary>
public sealed record PlovraTitleEntry(string? Title, int PlovraId)
{
    /// <summary>Reads an entry; the game knows its story from then on.</summary>
    public static PlovraTitleEntry Unpack(WireValue value)
    {
        PlovraMasterData? plovra = value.Find("pmd") is { } sent ? PlovraMasterData.Unpack(sent) : null;
        if (plovra is not null)
            MasterDataManager.Instance.SetPlovraMasterData(plovra);

        return new(value.TextAt("title"), plovra?.PlovraId ?? 0);
    }
}
