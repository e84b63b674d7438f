namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>How a player's challenge ended.</summary>
public enum QTEResult
{
    None = 0,
    Init = 1,
    Success = 2,
    Failed = 3,
}
