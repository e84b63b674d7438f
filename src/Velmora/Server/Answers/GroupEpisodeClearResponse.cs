using Velmora.Data.User.Answers;
using Velmora.Wire;

namespace Velmora.Server.Answers;

/// <summary>What a finished chapter brings.</summary>
public sealed record GroupEpisodeClearResponse
{
    /// <summary>One for each player who gets something.</summary>
    public IReadOnlyList<ClearBonus> ClearBonuses { get; init; } = [];

    /// <summary>What each player may have for watching a video.</summary>
    public IReadOnlyList<ClearBonus> VideoBonuses { get; init; } = [];

    /// <summary>The ending that was reached; 0 before the last chapter.</summary>
    public int ClearEndingId { get; init; }

    internal static GroupEpisodeClearResponse? Unpack(WireValue answer)
    {
        if (answer.Find("050030") is not { } entry)
            return null;

        return !entry.IsMap ? new() : new()
        {
            ClearBonuses = ReadBonuses(entry.Find("clear_bonuses")),
            VideoBonuses = ReadBonuses(entry.Find("video_bonuses")),
            ClearEndingId = entry.Find("clear_ending_info") is { IsNil: false } ending ? ending.IntAt("ending_id") : 0,
        };
    }

    private static List<ClearBonus> ReadBonuses(WireValue? list) => list?.AsListOf(bonus =>
        bonus.Find("asset_group_id") is null || bonus.Find("asset_num") is null
            ? throw new FormatException("A bonus has to say what it gives, and how much.")
            : ClearBonus.Unpack(bonus)) ?? [];
}
