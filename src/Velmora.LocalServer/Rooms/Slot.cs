using Velmora.Wire;

namespace Velmora.LocalServer.Rooms;

/// <summary>A place in a room, taken also while its player is cut off.</summary>
internal sealed class Slot(int number, RoomUser user)
{
    /// <summary>The player's actor number.</summary>
    public int Number => number;

    public RoomUser User => user;

    public Properties Properties { get; } = new();

    /// <summary>The player's line; none while the player is cut off.</summary>
    public RoomLine? Line { get; set; }

    /// <summary>When the player was cut off.</summary>
    public long LeftAt { get; set; }

    public WireValue ToWire() => WireValue.List([(long)number, user.Id, user.NickName, Properties.ToWire()]);
}
