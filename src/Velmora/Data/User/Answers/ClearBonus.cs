using Velmora.Wire;

namespace Velmora.Data.User.Answers;

/// <summary>What a player gets for a finished chapter, or for the video that may be watched after it.</summary>
/// <param name="MatchingIdentifier">The player; none when there is no bonus.</param>
/// <param name="AssetGroupId">Rubies or tickets, in the shop's numbers.</param>
/// <param name="AssetNum">How many.</param>
public readonly record struct ClearBonus(string? MatchingIdentifier, int AssetGroupId, int AssetNum)
{
    public static ClearBonus Unpack(WireValue value) =>
        new(value.TextAt("matching_identifier"), value.IntAt("asset_group_id"), value.IntAt("asset_num"));
}
