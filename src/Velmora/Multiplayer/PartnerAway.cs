using Velmora.Data.Master;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Multiplayer;

/// <summary>What a player is told who waits because one of the two cannot be reached; none while both are there.</summary>
public static class PartnerAway
{
    /// <summary>In a few words, for as long as it lasts.</summary>
    public static string? Notice => Describe("WAITING_AWAY");

    /// <summary>In a dialog.</summary>
    public static string? Explanation => Describe("PARTNER_AWAY");

    /// <summary>Whoever starts the game again is asked for the room's number. Who has lost the own line knows nothing of the partner.</summary>
    private static string? Describe(string key) => GroupScenarioManager.FindInstance()?.Client switch
    {
        null or { Room: null } or { IsRoomReady: true } => null,
        { RoomClient.State: not RoomClientState.JoinedRoom } => MasterDataManager.I18N("LINE_RETURNS"),
        { Room: GroupRoom room } => PartnerName.Fill(MasterDataManager.I18N(key), room.Number),
    };
}
