using Velmora.Wire;

namespace Velmora.Server.Answers;

/// <summary>What it costs to go on after a game over: rubies or tickets, in the shop's numbers, and how many.</summary>
public sealed record GameOverEntryResponse(int ContinueAssetGroupId, int ContinueAssetNum, int SkipAssetGroupId, int SkipAssetNum)
{
    /// <summary>Where the server names no price there is none.</summary>
    internal static GameOverEntryResponse Unpack(WireValue answer) => answer.Find("050026") is { } entry
        ? new(
            entry.IntAt("continue_asset_group_id"),
            entry.IntAt("continue_asset_num"),
            entry.IntAt("skip_asset_group_id"),
            entry.IntAt("skip_asset_num"))
        : new(0, 0, 0, 0);
}
