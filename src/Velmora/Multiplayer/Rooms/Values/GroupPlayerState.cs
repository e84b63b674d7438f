namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>How far a player's game is in an episode.</summary>
public enum GroupPlayerState
{
    Setup = 0,
    Ready = 1,
    Playing = 2,
    End = 3,
}
