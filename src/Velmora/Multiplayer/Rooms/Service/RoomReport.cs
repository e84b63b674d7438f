/*
 * Carries what ServiceClient noticed during a Dispatch, with the record's type naming the kind of
 * happening, so that a reader picks its case by type and goes through the list in order.
 */
using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>Something that the room service has told, or that happened to the line.</summary>
public abstract record RoomReport
{
    public sealed record ConnectedToMaster : RoomReport;

    public sealed record Disconnected : RoomReport;

    public sealed record LobbyChanged(bool IsInside) : RoomReport;

    public sealed record RoomsListed(IReadOnlyList<RoomInfo> Rooms) : RoomReport;

    /// <summary>
    /// IsCreation is false for a refused join and for a refused rejoin.
    /// </summary>
    public sealed record Refused(bool IsCreation, int Code, string Message) : RoomReport;

    /// <summary>
    /// Room is the object that later messages go on changing, not a snapshot.
    /// </summary>
    public sealed record RoomJoined(ServiceRoom Room) : RoomReport;

    public sealed record RoomLeft : RoomReport;

    public sealed record PlayerEntered(ServicePlayer Player) : RoomReport;

    public sealed record PlayerLeft(ServicePlayer Player) : RoomReport;

    /// <summary>
    /// Holds just the changed keys, already merged into the room.
    /// </summary>
    public sealed record RoomChanged(IReadOnlyDictionary<string, WireValue> Properties) : RoomReport;

    public sealed record PlayerChanged(int ActorNumber, IReadOnlyDictionary<string, WireValue> Properties) : RoomReport;

    public sealed record EventReceived(int Sender, byte Code, IReadOnlyDictionary<byte, WireValue> Content) : RoomReport;
}
