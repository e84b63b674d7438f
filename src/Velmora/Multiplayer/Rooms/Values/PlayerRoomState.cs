namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>Whether a player of the room is there at the moment.</summary>
public enum PlayerRoomState
{
    Inactive = 0,
    Active = 1,
}
