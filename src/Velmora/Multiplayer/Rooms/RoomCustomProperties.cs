/*
 * Holds the two values that belong to the room itself; GroupRoom feeds in confirmed ones by key
 * and sends local changes in its Update.
 */
namespace Velmora.Multiplayer.Rooms;

/// <summary>What the two players of a room share.</summary>
public sealed class RoomCustomProperties : CustomPropertiesBase
{
    public RoomCustomProperties()
    {
        PlayerId = new(this, "pi", nameof(PlayerId), -1);
        IsMatchingEnd = new(this, "me", nameof(IsMatchingEnd), false);
    }

    public CustomProperty<int> PlayerId { get; }

    public CustomProperty<bool> IsMatchingEnd { get; }

    public string ToDebugString() => Describe("\t", PlayerId, IsMatchingEnd);
}
