namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>What a player has done at the end of a chapter.</summary>
[Flags]
public enum GameEndState
{
    None = 0,
    Ready = 1,
    Saved = 2,
    SendClearAPI = 4,
    SelectedScenario = 8,
}
