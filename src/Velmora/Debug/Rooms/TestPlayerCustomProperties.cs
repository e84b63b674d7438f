using Velmora.Multiplayer.Rooms;

namespace Velmora.Debug.Rooms;

/// <summary>How far a player of a test room is.</summary>
public sealed class TestPlayerCustomProperties : CustomPropertiesBase
{
    public TestPlayerCustomProperties()
    {
        CommandId = new(this, "ci", nameof(CommandId), -1);
        LatestSyncPoint = new(this, "ls", nameof(LatestSyncPoint), -1);
    }

    public CustomProperty<int> CommandId { get; }

    public CustomProperty<int> LatestSyncPoint { get; }

    public string ToDebugString() => Describe("\t\t\t", CommandId, LatestSyncPoint);
}
