namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>What went wrong between a <see cref="RoomClient"/> and the room service.</summary>
public enum RoomErrorKind
{
    None = 0,
    Disconnected = 1,

    /// <summary>All attempts to reconnect failed.</summary>
    RetryFailed = 2,
    CreateRoomFailed = 3,
    JoinRoomFailed = 4,

    /// <summary>The room that was lost with the connection lets the player in no more.</summary>
    JoinRoomFailedByRetry = 5,
}
