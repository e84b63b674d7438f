/*
 * Turns the service's reports into the client's state. Reports come in through Take, which leaves
 * State alone and only sets flags, updates RoomList or queues errors and news. UpdateState then
 * runs once per Update and acts on State and those flags. It, UpdateLobby and UpdateRoom work as
 * one long switch: a state that no case matches is passed down and simply waits. Failed
 * connections and returns go through Disconnected, where Retry tries again or gives up. Room news
 * reaches the listener only in JoinedRoom.
 */
namespace Velmora.Multiplayer.Rooms.Service;

// What the service reports, and the step from one state to the next that follows from it.
public sealed partial class RoomClient
{
    /// <summary>What happened in the room and was not told yet. One list, so that all of it is told in its order.</summary>
    private readonly Queue<RoomReport> news = new();

    /// <summary>
    /// These flags outlast the report that set them, until a state uses them. Whatever begins a new
    /// attempt must clear the old ones first, or it would end on an outdated answer.
    /// </summary>
    private bool isRefused;
    private bool isDisconnected;
    private bool isConnected;
    private bool isInRoom;
    private bool isInLobby;

    /// <summary>Whether the present state is over when the line breaks. Rooms have a way back of their own.</summary>
    private bool EndsWithLine => State is RoomClientState.ConnectingMasterServer or RoomClientState.RetryConnectingMasterServer
        or RoomClientState.ConnectedMasterServer or RoomClientState.JoiningLobby or RoomClientState.LeavingLobby;

    private void Take(RoomReport report)
    {
        switch (report)
        {
            case RoomReport.ConnectedToMaster:
                isConnected = true;
                break;
            case RoomReport.Disconnected:
                isDisconnected = true;
                // EndsWithLine does not list JoinedLobby. Clearing this flag moves that state to
                // ConnectedMasterServer, and the next update then starts the wait for a retry.
                isInLobby = false;
                RaiseError(RoomErrorKind.Disconnected);
                break;
            case RoomReport.LobbyChanged(var isInside):
                isInLobby = isInside;
                break;
            case RoomReport.RoomsListed(var rooms):
                foreach (RoomInfo room in rooms)
                    UpdateList(room);

                break;
            case RoomReport.Refused(var isCreation, var code, var message):
                isRefused = true;
                RaiseError(KindOfRefusal(isCreation), code, message);
                break;
            case RoomReport.RoomJoined(var room):
                isInRoom = true;
                // News from before the join is dropped, and the players already present are queued
                // as if they had just entered, so the listener hears of them before anything that
                // happens later.
                news.Clear();
                foreach (ServicePlayer player in room.Players.Values)
                    news.Enqueue(new RoomReport.PlayerEntered(player));

                break;
            case RoomReport.RoomLeft:
                isInRoom = false;
                break;
            // Kept until JoinedRoom, since a report may arrive before the listener knows of the
            // room.
            default:
                news.Enqueue(report);
                break;
        }
    }

    /// <summary>
    /// Reports are taken before UpdateState runs, so State still names the attempt that was
    /// refused. A retry counts as such whatever isCreation says.
    /// </summary>
    private RoomErrorKind KindOfRefusal(bool isCreation) => State switch
    {
        RoomClientState.RetryJoiningRoom => RoomErrorKind.JoinRoomFailedByRetry,
        _ when isCreation => RoomErrorKind.CreateRoomFailed,
        _ => RoomErrorKind.JoinRoomFailed,
    };

    /// <summary>
    /// The service's list is merged by name: a known room is replaced in its place, a new one goes
    /// to the end, and removing an unknown one does nothing.
    /// </summary>
    private void UpdateList(RoomInfo room)
    {
        int place = RoomList.FindIndex(known => known.Name == room.Name);
        if (room.IsGone)
            RoomList.RemoveAll(known => known.Name == room.Name);
        else if (place >= 0)
            RoomList[place] = room;
        else
            RoomList.Add(room);
    }

    private void UpdateState()
    {
        if (isDisconnected && EndsWithLine)
        {
            WaitForRetry();
            return;
        }

        switch (State)
        {
            case RoomClientState.Disconnected:
                Retry();
                break;
            case RoomClientState.StartConnectMasterServer:
                service.Connect();
                State = RoomClientState.ConnectingMasterServer;
                break;
            case RoomClientState.StartRetryConnectMasterServer:
                service.Connect();
                State = RoomClientState.RetryConnectingMasterServer;
                break;
            // The condition holds for both states. Without isConnected they fall through to the
            // last switch, match nothing there and wait.
            case RoomClientState.ConnectingMasterServer or RoomClientState.RetryConnectingMasterServer when isConnected:
                RetryCount = 0;
                State = RoomClientState.ConnectedMasterServer;
                Listener?.OnDidConnectMasterServer();
                break;
            default:
                UpdateLobby();
                break;
        }
    }

    private void UpdateLobby()
    {
        switch (State)
        {
            case RoomClientState.StartJoinLobby:
                service.JoinLobby();
                State = RoomClientState.JoiningLobby;
                break;
            case RoomClientState.StartLeaveLobby:
                service.LeaveLobby();
                State = RoomClientState.LeavingLobby;
                break;
            case RoomClientState.JoiningLobby when isInLobby:
                State = RoomClientState.JoinedLobby;
                Listener?.OnDidJoinLobby();
                break;
            // The lobby ended without LeaveLobby being asked for, so OnDidLeaveLobby is not
            // called.
            case RoomClientState.JoinedLobby when !isInLobby:
                State = RoomClientState.ConnectedMasterServer;
                break;
            case RoomClientState.LeavingLobby when !isInLobby:
                State = RoomClientState.ConnectedMasterServer;
                Listener?.OnDidLeaveLobby();
                break;
            default:
                UpdateRoom();
                break;
        }
    }

    private void UpdateRoom()
    {
        switch (State)
        {
            case RoomClientState.StartCreateRoom:
                service.CreateRoom(roomName, maxPlayers, SlotTime, EmptyRoomTime, createdProperties);
                State = RoomClientState.JoiningRoom;
                break;
            case RoomClientState.StartJoinRoom when isRejoin:
                service.RejoinRoom(roomName);
                State = RoomClientState.JoiningRoom;
                break;
            case RoomClientState.StartJoinRoom:
                service.JoinRoom(roomName);
                State = RoomClientState.JoiningRoom;
                break;
            case RoomClientState.StartLeaveRoom:
                service.LeaveRoom();
                State = RoomClientState.LeavingRoom;
                break;
            case RoomClientState.StartRetryJoinRoom:
                // After a refused return the line may still be up, and then joining is enough;
                // otherwise the line has to be opened again as well.
                if (service.IsConnected)
                    service.JoinRoom(roomName);
                else
                    service.ReconnectAndRejoin(roomName);

                State = RoomClientState.RetryJoiningRoom;
                break;
            case RoomClientState.JoiningRoom or RoomClientState.RetryJoiningRoom:
                FinishJoining();
                break;
            case RoomClientState.JoinedRoom:
                TellNews();
                // News is told first, so what happened before the room ended is still heard. State
                // is checked again because a listener may have called LeaveRoom meanwhile, and its
                // StartLeaveRoom must not be overwritten.
                if (!isInRoom && State is RoomClientState.JoinedRoom)
                    State = RoomClientState.ConnectedMasterServer;

                break;
            case RoomClientState.LeavingRoom when isDisconnected || !isInRoom:
                FinishLeaving();
                break;
        }
    }

    /// <summary>The next attempt to get back waits for its time.</summary>
    private void WaitForRetry()
    {
        retryTimer.Restart();
        State = RoomClientState.Disconnected;
    }

    /// <summary>
    /// Runs each update while Disconnected. With MaxRetry 3, attempts start with RetryCount at 1, 2
    /// and 3, each after more than 3000 ms; when the third fails, the next update gives up without
    /// waiting again.
    /// </summary>
    private void Retry()
    {
        if (RetryCount >= MaxRetry)
        {
            Forget();
            State = RoomClientState.Idle;
            RaiseError(RoomErrorKind.RetryFailed);
            return;
        }

        if (!retryTimer.IsElapsed)
            return;

        RetryCount++;
        // A leftover isDisconnected would end the new attempt as soon as it began.
        isRefused = isDisconnected = isConnected = isInRoom = false;
        LatestErrorData = new RoomErrorData();
        // An empty name means that there is no room to return to, so only the connection is
        // restored.
        State = roomName.Length == 0 ? RoomClientState.StartRetryConnectMasterServer : RoomClientState.StartRetryJoinRoom;
    }

    private void Forget()
    {
        RetryCount = 0;
        roomName = "";
        news.Clear();
        isRefused = isDisconnected = isConnected = isInRoom = isInLobby = false;
    }

    /// <summary>
    /// A disconnect is checked first, so a join followed by a break in the same batch of reports
    /// counts as failed. A refused return is tried again until Retry gives up, while a refused
    /// first join goes back to ConnectedMasterServer.
    /// </summary>
    private void FinishJoining()
    {
        bool isReturn = State is RoomClientState.RetryJoiningRoom;
        if (isDisconnected || (isRefused && isReturn))
        {
            // Only a room that the player was in is gone back to: nobody waits for the others any more.
            if (!isReturn)
                roomName = "";

            WaitForRetry();
        }
        else if (isRefused)
        {
            isRefused = false;
            roomName = "";
            State = RoomClientState.ConnectedMasterServer;
        }
        else if (isInRoom)
        {
            RetryCount = 0;
            State = RoomClientState.JoinedRoom;
            // The players follow from the next update on, when JoinedRoom tells the queued news.
            Listener?.OnDidJoinRoom(CurrentRoom!);
        }
    }

    private void FinishLeaving()
    {
        // Emptied before any wait, so that a break while leaving leads back to the service but not
        // into this room.
        roomName = "";
        news.Clear();
        Listener?.OnDidLeaveRoom();
        if (isDisconnected)
            WaitForRetry();
        else
            State = RoomClientState.ConnectingMasterServer;
    }

    private void TellNews()
    {
        // State is checked before each report, since a callback may leave the room. The rest then
        // stays queued until FinishLeaving or Forget clears it.
        while (State is RoomClientState.JoinedRoom && news.TryDequeue(out RoomReport? report))
            Tell(report);
    }

    private void Tell(RoomReport report)
    {
        switch (report)
        {
            case RoomReport.PlayerEntered(var player):
                Listener?.OnDidCreatePlayer(player);
                break;
            case RoomReport.PlayerLeft(var player):
                Listener?.OnDidRemovePlayer(player);
                break;
            case RoomReport.RoomChanged(var properties):
                Listener?.OnDidChangeRoomCustomProperties(properties);
                break;
            case RoomReport.PlayerChanged(var actorNumber, var properties):
                Listener?.OnDidChangePlayerCustomProperties(actorNumber, properties);
                break;
            case RoomReport.EventReceived(var sender, var code, var content):
                Listener?.OnDidReceiveEvent(sender, code, content);
                break;
        }
    }
}
