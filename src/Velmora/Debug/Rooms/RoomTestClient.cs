using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Wire;

namespace Velmora.Debug.Rooms;

/// <summary>Holds the line of the room test scene, keeps the model of its room, and tells the log what happens.</summary>
public sealed class RoomTestClient : Component, IRoomClientListener
{
    private const string Region = "jp";
    private const string RoomVersion = "1.0";

    /// <summary>Rooms of other applications are apart.</summary>
    public string AppId { get; set; } = "";

    public RoomClient Client { get; private set; } = null!;

    public TestRoom? Room { get; private set; }

    public TestPlayer? LocalPlayer => Room?.LocalPlayer;

    /// <summary>True while two are there and nobody has stopped the counter.</summary>
    public bool CanPlayScenario => Client.State is RoomClientState.JoinedRoom
        && Room is { IsFull: true }
        && Room.RoomProperties.ScenarioStatus.GetValue() is TestScenarioStatus.Playing;

    public void Initialize(string userId, string nickName)
    {
        Client = new RoomClient(GroupScenarioManager.Instance.OpenLine) { Listener = this };
        Client.Initialize(Region, userId, nickName);
    }

    public void StartRoomTest() => Client.Connect(AppId, RoomVersion);

    public void SimulateTimeout(bool isEnabled) => Client.SimulateConnectionLoss(isEnabled);

    public void ManagedUpdate()
    {
        Room?.Update(Client);
        Client.Update();
    }

    public void OnDidConnectMasterServer() => Log.Info(nameof(OnDidConnectMasterServer));

    public void OnDidJoinLobby() => Log.Info(nameof(OnDidJoinLobby));

    public void OnDidLeaveLobby() => Log.Info(nameof(OnDidLeaveLobby));

    public void OnDidJoinRoom(ServiceRoom room)
    {
        Log.Info(nameof(OnDidJoinRoom));
        Room = new TestRoom(room);
    }

    public void OnDidLeaveRoom()
    {
        Log.Info(nameof(OnDidLeaveRoom));
        Room = null;
    }

    public void OnDidCreatePlayer(ServicePlayer player)
    {
        Log.Info($"OnDidCreatePlayer: {player.NickName}");
        Room?.OnDidCreatePlayer(player);
    }

    public void OnDidRemovePlayer(ServicePlayer player)
    {
        Log.Info($"OnDidRemovePlayer: {player.NickName}");
        Room?.OnDidRemovePlayer(player);
    }

    public void OnDidChangeRoomCustomProperties(IReadOnlyDictionary<string, WireValue> properties) =>
        Room?.OnDidChangeRoomCustomProperties(properties);

    public void OnDidChangePlayerCustomProperties(int actorNumber, IReadOnlyDictionary<string, WireValue> properties) =>
        Room?.Players.GetValueOrDefault(actorNumber)?.OnDidChangePlayerCustomProperties(properties);

    public void OnDidReceiveEvent(int actorNumber, byte code, IReadOnlyDictionary<byte, WireValue> content) =>
        Room?.Players.GetValueOrDefault(actorNumber)?.OnDidReceiveEvent(code, content);

    public void OnDidError(RoomErrorKind error, int code, string message) => Log.Mistake($"{error}: code={code}, message={message}");

    protected override void OnDestroyed() => Client?.Disconnect();
}
