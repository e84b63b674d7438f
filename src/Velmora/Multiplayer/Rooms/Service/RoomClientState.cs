namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>What a <see cref="RoomClient"/> is doing.</summary>
public enum RoomClientState
{
    None = 0,

    /// <summary>Not connected, also after all attempts to reconnect failed.</summary>
    Idle = 1,

    /// <summary>The connection broke; the next attempt waits for its time.</summary>
    Disconnected = 2,
    StartConnectMasterServer = 3,
    ConnectingMasterServer = 4,

    /// <summary>Connected, in no lobby and in no room.</summary>
    ConnectedMasterServer = 5,
    StartRetryConnectMasterServer = 6,
    RetryConnectingMasterServer = 7,
    StartJoinLobby = 8,
    StartLeaveLobby = 9,
    JoiningLobby = 10,
    JoinedLobby = 11,
    LeavingLobby = 12,
    StartCreateRoom = 13,
    StartJoinRoom = 14,
    StartLeaveRoom = 15,
    JoiningRoom = 16,
    JoinedRoom = 17,
    LeavingRoom = 18,

    /// <summary>Goes back to the room that the player was in when the connection broke.</summary>
    StartRetryJoinRoom = 19,
    RetryJoiningRoom = 20,
}
