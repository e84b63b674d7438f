namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>The game that a player has.</summary>
public sealed record AppVersion(string Name, string OsType);
