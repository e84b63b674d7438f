using Velmora.Data.Stories;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Wire;

namespace Velmora.Multiplayer;

/// <summary>A session of two-player play: the way to the room service, and the room that the player is in.</summary>
/// <param name="open">Opens a line to the service.</param>
public sealed class GroupScenarioClient(Func<IRoomLine> open) : IRoomClientListener
{
    private const string Region = "jp";
    private const string RoomVersion = "1.0";

    /// <summary>The partner has said something, and it shows in the partner's value.</summary>
    public event Action<GroupPlayer, RoomEventCode>? PlayerSpoke;

    public RoomClient RoomClient { get; } = new(open);

    /// <summary>The room that the player is in, kept while the line is down; none outside.</summary>
    public GroupRoom? Room { get; set; }

    public GroupPlayer? LocalPlayer => Room?.LocalPlayer;

    public GroupPlayer? MasterPlayer => Room?.MasterPlayer;

    /// <summary>True for the one of the two players who speaks to the server for both.</summary>
    public bool IsLocalPlayerMaster => MasterPlayer is { } master && master == LocalPlayer;

    public bool IsRoomReady => RoomClient.State is RoomClientState.JoinedRoom && Room is { IsFull: true };

    public void Initialize(string userId, string nickName)
    {
        RoomClient.Listener = this;
        RoomClient.Initialize(Region, userId, nickName);
    }

    public bool Connect(string appId) => RoomClient.Connect(appId, RoomVersion);

    public bool CreateRoom(string name, int maxPlayers) =>
        RoomClient.CreateRoom(name, maxPlayers, new RoomCustomProperties().DefaultValues(), new PlayerCustomProperties().DefaultValues());

    public bool JoinRoom(string name) => RoomClient.JoinRoom(name, new PlayerCustomProperties().DefaultValues());

    /// <summary>Leaves for good. Where the line is down the room is left at once, and the answer is no.</summary>
    public bool LeaveRoom()
    {
        if (RoomClient.LeaveRoom())
            return true;

        RoomClient.ForgetRoom();
        Room = null;
        return false;
    }

    /// <summary>Whether a condition of the script holds for one of the players; each has flags of their own.</summary>
    public bool AnyConditionalExpressions(string condition) => FindPlayerFromConditionalExpressions(condition) is not null;

    public GroupPlayer? FindPlayerFromConditionalExpressions(string condition) => FindPlayersFromConditionalExpressions(condition).FirstOrDefault();

    public GroupPlayer[] FindPlayersFromConditionalExpressions(string condition) =>
        [.. Room?.Players.Values.Where(player => FindFlags(player) is var (chapter, end) && chapter.Check(condition, end)) ?? []];

    /// <summary>To be called once a frame: what was set goes out, then what has arrived is taken over.</summary>
    public void Update()
    {
        if (RoomClient.State is RoomClientState.None)
            return;

        Room?.Update(RoomClient);
        RoomClient.Update();
    }

    public void OnDidConnectMasterServer()
    {
    }

    public void OnDidJoinLobby()
    {
    }

    public void OnDidLeaveLobby()
    {
    }

    public void OnDidJoinRoom(ServiceRoom room)
    {
        if (Room?.Name == room.Name)
        {
            Room.OnDidRejoin(room);
        }
        else
        {
            Room = new GroupRoom(room);
            Room.PlayerSpoke += (player, code) => PlayerSpoke?.Invoke(player, code);
        }
    }

    public void OnDidLeaveRoom() => Room = null;

    public void OnDidCreatePlayer(ServicePlayer player) => Room?.OnDidCreatePlayer(player);

    public void OnDidRemovePlayer(ServicePlayer player) => Room?.OnDidRemovePlayer(player);

    public void OnDidChangeRoomCustomProperties(IReadOnlyDictionary<string, WireValue> properties) =>
        Room?.OnDidChangeRoomCustomProperties(properties);

    public void OnDidChangePlayerCustomProperties(int actorNumber, IReadOnlyDictionary<string, WireValue> properties) =>
        Room?.OnDidChangePlayerCustomProperties(actorNumber, properties);

    public void OnDidReceiveEvent(int actorNumber, byte code, IReadOnlyDictionary<byte, WireValue> content) =>
        Room?.OnDidReceiveEvent(actorNumber, code, content);

    public void OnDidError(RoomErrorKind error, int code, string message)
    {
        if (error is RoomErrorKind.RetryFailed or RoomErrorKind.CreateRoomFailed or RoomErrorKind.JoinRoomFailed)
            Room = null;
    }

    /// <summary>The partner's flags are those of the last common step. Of somebody who left before there are none.</summary>
    private (ScenarioFlags Chapter, ScenarioFlags End)? FindFlags(GroupPlayer player)
    {
        GameManager game = GameManager.Instance;
        if (player == LocalPlayer)
            return game.LoadedSaveData is { } save ? (save.ChapterFlags, save.EndFlags) : null;

        return player == Room!.Partner && game.GroupScenarioPlaybackController.Alive()?.Pair is { } pair
            ? (pair.PartnerChapterFlags, pair.PartnerEndFlags)
            : null;
    }
}
