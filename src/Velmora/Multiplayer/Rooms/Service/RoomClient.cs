using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>The way to the room service. Nobody can connect yet.</summary>
public sealed class RoomClient
{
    public RoomClientState State { get; }

    /// <summary>The room that one is in; none outside, and while the line is down.</summary>
    public ServiceRoom? CurrentRoom { get; }

    /// <summary>Tells the others in the room something. False, and nothing is kept, while one is in no room.</summary>
    public bool SendEvent(byte code, IReadOnlyDictionary<byte, WireValue> content) => false;

    public bool SetRoomCustomProperties(IReadOnlyDictionary<string, WireValue> properties) => false;

    public bool SetPlayerCustomProperties(int actorNumber, IReadOnlyDictionary<string, WireValue> properties) => false;
}
