namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>How far a player is in waiting for the partner at a command.</summary>
public enum SyncCommandState
{
    None = 0,
    Syncing = 1,
    Synced = 2,
}
