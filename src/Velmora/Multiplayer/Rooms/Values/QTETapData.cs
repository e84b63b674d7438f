namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>How a player does in a challenge of quick taps.</summary>
public readonly record struct QTETapData(int TapCount, QTEBarrageState State, QTEResult Result);
