using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Multiplayer;

/// <summary>The way to two-player play. There is no room service yet, so nobody is connected.</summary>
public sealed class GroupScenarioManager : SingletonComponent<GroupScenarioManager>
{
    /// <summary>The session with the partner; none while the player is alone.</summary>
    public GroupScenarioClient? Client { get; set; }

    /// <summary>True also while a lost connection is tried again.</summary>
    public bool IsConnected => Client is { RoomClient.State: not RoomClientState.Idle };

    public bool IsJoinedRoom => Client is { RoomClient.State: RoomClientState.JoinedRoom };

    /// <summary>Two-player stories go on by themselves; a tap only restarts the wait.</summary>
    public bool IsEnabledAutoMode { get; set; }
}
