using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms;

/// <summary>A player as the room service shows it.</summary>
public sealed class ServicePlayer
{
    /// <summary>Names the player in the room; it is never given to another one.</summary>
    public required int ActorNumber { get; init; }

    public string UserId { get; init; } = "";

    public required string NickName { get; init; }

    /// <summary>True for the player of this game.</summary>
    public bool IsLocal { get; init; }

    public Dictionary<string, WireValue> Properties { get; init; } = new(StringComparer.Ordinal);
}
