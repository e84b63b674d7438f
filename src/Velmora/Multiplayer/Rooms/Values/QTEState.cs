namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>How far a player is in a challenge.</summary>
public enum QTEState
{
    None = 0,
    Init = 1,
    Play = 2,
    End = 3,
}
