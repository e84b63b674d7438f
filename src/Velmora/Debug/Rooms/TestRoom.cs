using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Wire;

namespace Velmora.Debug.Rooms;

/// <summary>The test room that one is in.</summary>
public sealed class TestRoom
{
    private readonly int maxPlayers;

    public TestRoom(ServiceRoom room)
    {
        maxPlayers = room.MaxPlayers;
        foreach ((string key, WireValue value) in room.Properties)
            RoomProperties.SetConfirmedValue(key, value);
    }

    public TestRoomCustomProperties RoomProperties { get; } = new();

    /// <summary>Who is there, by actor number.</summary>
    public OrderedDictionary<int, TestPlayer> Players { get; } = [];

    public TestPlayer? LocalPlayer { get; private set; }

    public bool IsFull => Players.Count == maxPlayers;

    /// <summary>Sends what was set here since the last frame.</summary>
    public void Update(RoomClient client)
    {
        if (RoomProperties.HasChanges && client.SetRoomCustomProperties(RoomProperties.ChangedCustomProperties))
            RoomProperties.MarkSent();

        LocalPlayer?.Tick(client);
    }

    public void OnDidCreatePlayer(ServicePlayer player)
    {
        if (Players.ContainsKey(player.ActorNumber))
            return;

        var made = new TestPlayer(player);
        Players.Add(player.ActorNumber, made);
        if (player.IsLocal)
            LocalPlayer = made;
    }

    /// <summary>Everybody chooses anew with whoever comes next.</summary>
    public void OnDidRemovePlayer(ServicePlayer player)
    {
        if (!Players.Remove(player.ActorNumber))
            return;

        if (player.IsLocal)
            LocalPlayer = null;
        else
            LocalPlayer?.SetChoiceIndex(0);
    }

    public void OnDidChangeRoomCustomProperties(IReadOnlyDictionary<string, WireValue> properties)
    {
        foreach ((string key, WireValue value) in properties)
        {
            Log.Info($"OnDidChangeRoomCustomProperty: {key} => {value}");
            RoomProperties.SetConfirmedValue(key, value);
        }
    }

    public string ToDebugString() => string.Concat(
        [
            "[Room Properties]\n",
            RoomProperties.ToDebugString(),
            $"\n[Player List] ({Players.Count}/{maxPlayers})\n",
            .. Players.Values.Select(player => $"{player.ToDebugString()}\n"),
        ]);
}
