namespace Velmora.LocalServer.Rooms;

/// <summary>Who has a line to the rooms, as the sign-in has told.</summary>
/// <param name="Account">The account's name; nobody else gets to see it.</param>
/// <param name="Identifier">The account's matching identifier, the only nickname that a player of stories may have.</param>
/// <param name="IsDeveloper">Whether other names and other applications are allowed.</param>
public sealed record RoomGuest(string Account, string Identifier, bool IsDeveloper = false);
