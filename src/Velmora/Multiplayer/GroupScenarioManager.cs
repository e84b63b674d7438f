namespace Velmora.Multiplayer;

/// <summary>The way to two-player play. There is no room service yet, so nobody is connected.</summary>
public sealed class GroupScenarioManager : SingletonComponent<GroupScenarioManager>
{
    /// <summary>The session with the partner; none while the player is alone.</summary>
    public GroupScenarioClient? Client { get; set; }

    public bool IsConnected => Client is not null;

    public bool IsJoinedRoom => Client?.Room is not null;

    /// <summary>Two-player stories go on by themselves; a tap only restarts the wait.</summary>
    public bool IsEnabledAutoMode { get; set; }
}
