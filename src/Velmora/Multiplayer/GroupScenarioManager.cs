using System.Collections;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Server;
using Velmora.Server.Transport;
using Velmora.Shop.Presents;

namespace Velmora.Multiplayer;

/// <summary>The one way to two-player play: it holds the session with the partner, and leads it into rooms and out again.</summary>
public sealed class GroupScenarioManager : SingletonComponent<GroupScenarioManager>
{
    private const int PlayersOfRoom = 2;

    private string roomServiceAppId = "";

    /// <summary>Opens a line to the room service.</summary>
    public Func<IRoomLine> OpenLine { get; set; } = () => new WebSocketLine(NetworkManager.FindRooms);

    /// <summary>The session with the partner; none while the player is alone.</summary>
    public GroupScenarioClient? Client { get; set; }

    public bool IsInitialized => Client is not null;

    /// <summary>True also while a lost connection is tried again.</summary>
    public bool IsConnected => Client is { RoomClient.State: not RoomClientState.Idle };

    public bool IsJoinedRoom => Client is { RoomClient.State: RoomClientState.JoinedRoom };

    /// <summary>The player has left the partner, or is about to. What becomes of the room is no news then.</summary>
    public bool HasLeft { get; private set; }

    /// <summary>The whole name of the room that the player has entered last, also when the line to it was given up since.</summary>
    public string LatestRoom { get; private set; } = "";

    /// <summary>Whether this player speaks to the server for both.</summary>
    public bool IsHost => Client is { IsLocalPlayerMaster: true };

    /// <summary>Begins a session. One that there was has to be left before.</summary>
    /// <param name="appId">Rooms of other applications are apart.</param>
    /// <param name="userId">The service gives another one.</param>
    /// <param name="nickName">The player's matching identifier: it tells who somebody is in a room.</param>
    public void Initialize(string appId, string userId, string nickName)
    {
        roomServiceAppId = appId;
        Client = new GroupScenarioClient(OpenLine);
        Client.PlayerSpoke += PresentNotice.Follow;
        Client.Initialize(userId, nickName);
    }

    /// <summary>Forgets the session, for a player who goes on alone.</summary>
    public void DeleteClient()
    {
        Disconnect();
        Client = null;
    }

    /// <summary>Closes the line. The session can connect again.</summary>
    public void Disconnect()
    {
        Client?.RoomClient.Disconnect();
        Client?.OnDidLeaveRoom();
    }

    public Outcome StartConnection() => Follow(
        client => client.Connect(roomServiceAppId),
        RoomClientState.ConnectedMasterServer,
        RoomClientState.StartConnectMasterServer, RoomClientState.ConnectingMasterServer);

    public Outcome CreateRoom(string roomName) => Follow(
        client => client.CreateRoom(roomName, PlayersOfRoom),
        RoomClientState.JoinedRoom,
        RoomClientState.StartCreateRoom, RoomClientState.JoiningRoom);

    public Outcome JoinRoom(string roomName) => Follow(
        client => client.JoinRoom(roomName),
        RoomClientState.JoinedRoom,
        RoomClientState.StartJoinRoom, RoomClientState.JoiningRoom);

    /// <summary>
    /// Leaves the room for good. It is left in any case; a failure only says that the line is lost.
    /// </summary>
    /// <param name="isNotify">Whether the partner is told first that the two play no more.</param>
    public Outcome LeaveRoom(bool isNotify)
    {
        HasLeft = true;
        var outcome = new Outcome();
        StartTask(LeaveRoom(isNotify, outcome));
        return outcome;
    }

    /// <summary>The partner's matching identifier; empty without one.</summary>
    public string GetPartnerNickname() => Client?.Room?.Partner?.NickName ?? "";

    /// <summary>The two players of the room, for the server; none outside.</summary>
    public GroupScenarioIdentity? GetGroupScenarioIdentity() => Client?.Room is { } room
        ? new() { PlayerId = room.RoomProperties.PlayerId.GetValue(), PartnerMatchingIdentifiers = [GetPartnerNickname()] }
        : null;

    protected override void OnWake() => ClaimInstance();

    protected override void OnFrame() => Client?.Update();

    /// <summary>A place is kept for whoever comes back to a friend. Whoever only looked into somebody's room must not keep the friend out.</summary>
    protected override void OnAppQuit()
    {
        if (Client is { IsRoomReady: true, Room: { } room } && room.Name != KeptRoom.Name)
            Client.RoomClient.LeaveAtOnce();

        Disconnect();
    }

    /// <summary>Begins something, and waits as long as the session is busy with it.</summary>
    private Outcome Follow(Func<GroupScenarioClient, bool> begin, RoomClientState goal, params RoomClientState[] waiting)
    {
        var outcome = new Outcome();
        if (Client is { } client && begin(client))
            StartTask(Wait(client.RoomClient));
        else
            outcome.Fail();

        return outcome;

        IEnumerator Wait(RoomClient room)
        {
            while (waiting.Contains(room.State))
                yield return null;

            if (room.State is RoomClientState.JoinedRoom)
                (HasLeft, LatestRoom) = (false, Client?.Room?.Name ?? LatestRoom);

            if (room.State == goal)
                outcome.Succeed();
            else
                outcome.Fail();
        }
    }

    private IEnumerator LeaveRoom(bool isNotify, Outcome outcome)
    {
        if (Client is not { } client)
        {
            outcome.Fail();
            yield break;
        }

        RoomClient service = client.RoomClient;
        if (isNotify && client.Room?.RoomProperties.IsMatchingEnd is { } end)
        {
            // A partner who is in the lobby already may have taken it back.
            end.SetValue(true);
            while (service.State is RoomClientState.JoinedRoom && !end.IsTold)
                yield return null;
        }

        client.LeaveRoom();
        while (service.State is RoomClientState.StartLeaveRoom or RoomClientState.LeavingRoom or RoomClientState.ConnectingMasterServer)
            yield return null;

        if (service.State is RoomClientState.ConnectedMasterServer)
            outcome.Succeed();
        else
            outcome.Fail();
    }
}
