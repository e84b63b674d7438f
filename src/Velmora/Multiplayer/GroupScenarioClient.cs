using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Multiplayer;

/// <summary>A session of two-player play.</summary>
public sealed class GroupScenarioClient
{
    public RoomClient RoomClient { get; } = new();

    /// <summary>The room that the player is in, kept while the line is down; none outside.</summary>
    public GroupRoom? Room { get; set; }

    public GroupPlayer? LocalPlayer => Room?.LocalPlayer;

    public GroupPlayer? MasterPlayer => Room?.MasterPlayer;

    /// <summary>True for the one of the two players who speaks to the server for both.</summary>
    public bool IsLocalPlayerMaster => MasterPlayer is { } master && master == LocalPlayer;

    public bool IsRoomReady => RoomClient.State is RoomClientState.JoinedRoom && Room is { IsFull: true };

    /// <summary>Whether a condition holds on the flags of any player of the room.</summary>
    public bool AnyConditionalExpressions(string condition) => FindPlayersFromConditionalExpressions(condition).Any();

    /// <summary>The players for whom a condition holds, in the order in which they came.</summary>
    public IEnumerable<GroupPlayer> FindPlayersFromConditionalExpressions(string condition) =>
        Room?.Players.Values.Where(player => player.ChapterFlags.Check(condition, player.EndFlags)) ?? [];
}
