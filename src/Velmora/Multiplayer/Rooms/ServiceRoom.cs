using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms;

/// <summary>The room that one is in, as the room service shows it at this moment.</summary>
public sealed class ServiceRoom
{
    public required string Name { get; init; }

    public required int MaxPlayers { get; init; }

    /// <summary>How long the place of a player who was cut off is kept.</summary>
    public TimeSpan SlotTime { get; init; }

    /// <summary>How long the room is kept without anybody in it.</summary>
    public TimeSpan EmptyTime { get; init; }

    /// <summary>Who is there, by actor number.</summary>
    public OrderedDictionary<int, ServicePlayer> Players { get; init; } = [];

    /// <summary>The actor number of the one player who speaks to the game server for all.</summary>
    public int MasterNumber { get; set; }

    public ServicePlayer? Master => Players.GetValueOrDefault(MasterNumber);

    public Dictionary<string, WireValue> Properties { get; init; } = new(StringComparer.Ordinal);
}
