namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>A room as the lobby lists it.</summary>
/// <param name="Name">The room's name.</param>
/// <param name="PlayerCount">How many places are taken.</param>
/// <param name="MaxPlayers">How many there are.</param>
/// <param name="IsGone">True where the list loses it.</param>
public sealed record RoomInfo(string Name, int PlayerCount, int MaxPlayers, bool IsGone);
