namespace Velmora.Server;

/// <summary>Why the progress of a play is saved. The host of a room saves the flags of both players with it.</summary>
public enum GroupSaveType
{
    SyncCommandHost = 0,
    SyncCommand = 1,
    ScenarioEndHost = 2,
    ScenarioEnd = 3,
    GameOverHost = 4,
    GameOver = 5,
}
