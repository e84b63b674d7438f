using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms;

/// <summary>The room that two players share, with everybody who has been in it.</summary>
public sealed class GroupRoom
{
    public GroupRoom(ServiceRoom room)
    {
        Service = room;
        Name = room.Name;
        MaxPlayers = room.MaxPlayers;
        OnDidChangeRoomCustomProperties(room.Properties);
    }

    /// <summary>A player has said something, and it shows in that player's value.</summary>
    public event Action<GroupPlayer, RoomEventCode>? PlayerSpoke;

    /// <summary>The room as the service shows it; none while the line is down.</summary>
    public ServiceRoom? Service { get; set; }

    /// <summary>The story's package, an underscore, and the digits that the players tell each other.</summary>
    public string Name { get; }

    public string Number => NumberOf(Name);

    public int MaxPlayers { get; }

    public RoomCustomProperties RoomProperties { get; } = new();

    /// <summary>The players by nickname. Who leaves stays, as inactive.</summary>
    public OrderedDictionary<string, GroupPlayer> Players { get; } = new(StringComparer.Ordinal);

    public GroupPlayer? LocalPlayer { get; private set; }

    /// <summary>The other one of two players: whoever is there, or else who came last; none before there was one.</summary>
    public GroupPlayer? Partner =>
        Players.Values.Where(player => player != LocalPlayer).MaxBy(player => (player.RoomState, player.ActorNumber));

    /// <summary>The player who speaks to the game server for both; none while the line is down.</summary>
    public GroupPlayer? MasterPlayer => Service?.Master is { } master ? Players.GetValueOrDefault(master.NickName) : null;

    public int ActivePlayerCount => Players.Values.Count(player => player.RoomState is PlayerRoomState.Active);

    public bool IsFull => ActivePlayerCount == MaxPlayers;

    /// <summary>The digits in a room's name.</summary>
    public static string NumberOf(string name) => name.Split('_')[^1];

    /// <summary>Sends what was set here since the last frame.</summary>
    public void Update(RoomClient client)
    {
        Service = client.CurrentRoom;
        if (Service is not null)
            foreach (GroupPlayer player in Players.Values.Where(player => !Service.Players.ContainsKey(player.ActorNumber)))
                player.OnDidRemovePlayer();

        if (RoomProperties.HasChanges && client.SetRoomCustomProperties(RoomProperties.ChangedCustomProperties))
            RoomProperties.MarkSent();

        if (IsFull)
            LocalPlayer?.Tick(client);
    }

    /// <summary>The room was joined again after the line broke: what was on its way then goes out once more.</summary>
    public void OnDidRejoin(ServiceRoom room)
    {
        Service = room;
        OnDidChangeRoomCustomProperties(room.Properties);
        RoomProperties.Repeat();
    }

    public void OnDidCreatePlayer(ServicePlayer player)
    {
        if (!Players.TryGetValue(player.NickName, out GroupPlayer? known))
            Players.Add(player.NickName, known = new GroupPlayer());

        if (player.IsLocal)
            LocalPlayer = known;

        known.OnDidCreatePlayer(player);
        LocalPlayer?.MarkAllUnsent();
    }

    public void OnDidRemovePlayer(ServicePlayer player) => Players.GetValueOrDefault(player.NickName)?.OnDidRemovePlayer();

    public void OnDidChangeRoomCustomProperties(IReadOnlyDictionary<string, WireValue> properties)
    {
        foreach ((string key, WireValue value) in properties)
            RoomProperties.SetConfirmedValue(key, value);
    }

    public void OnDidChangePlayerCustomProperties(int actorNumber, IReadOnlyDictionary<string, WireValue> properties) =>
        FindPlayer(actorNumber)?.OnDidChangePlayerCustomProperties(properties);

    /// <summary>What a player said last counts, also when the player has left since.</summary>
    public void OnDidReceiveEvent(int actorNumber, byte code, IReadOnlyDictionary<byte, WireValue> content)
    {
        if (FindPlayer(actorNumber) is { } player && player != LocalPlayer && player.OnDidReceiveEvent(code, content))
            PlayerSpoke?.Invoke(player, (RoomEventCode)code);
    }

    private GroupPlayer? FindPlayer(int actorNumber) => Players.Values.FirstOrDefault(player => player.ActorNumber == actorNumber);
}
