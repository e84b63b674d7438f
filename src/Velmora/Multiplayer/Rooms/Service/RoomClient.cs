using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>
/// The way to the room service: connects, enters rooms, and goes back to the one that a player was in when the connection broke. It
/// takes one step a frame, and tells its listener what has happened since the last one.
/// </summary>
/// <param name="open">Opens a line to the service.</param>
public sealed partial class RoomClient(Func<IRoomLine> open)
{
    private const int SlotTime = 30_000;
    private const int EmptyRoomTime = 300_000;
    private const int HighestEvent = 199;

    private readonly ServiceClient service = new(open);
    private readonly IntervalTimer dispatchTimer = new(10);
    private readonly IntervalTimer sendTimer = new(100);
    private readonly IntervalTimer retryTimer = new(3000);
    private readonly Queue<RoomErrorData> errors = new();

    /// <summary>The room that is being entered, or was entered last; it is gone back to only after that succeeded.</summary>
    private string roomName = "";

    private int maxPlayers;
    private bool isRejoin;
    private IReadOnlyDictionary<string, WireValue> createdProperties = new Dictionary<string, WireValue>();

    public IRoomClientListener? Listener { get; set; }

    public RoomClientState State { get; private set; }

    public string Region { get; private set; } = "";

    public string AppId => service.AppId;

    public string AppVersion => service.AppVersion;

    public string UserId => service.UserId;

    public string NickName => service.NickName;

    /// <summary>What went wrong last, until something new is begun.</summary>
    public RoomErrorData LatestErrorData { get; private set; } = new();

    /// <summary>The rooms that there are, as long as one is in the lobby.</summary>
    public List<RoomInfo> RoomList { get; } = [];

    /// <summary>Attempts to reconnect since the connection broke.</summary>
    public int RetryCount { get; private set; }

    public int MaxRetry => 3;

    /// <summary>The room that one is in; none outside, and while the line is down.</summary>
    public ServiceRoom? CurrentRoom => service.CurrentRoom;

    public bool IsSimulationEnabled => service.IsLossSimulated;

    public bool Initialize(string region, string userId, string nickName)
    {
        if (region.Length == 0)
            return false;

        Region = region;
        SetUser(userId, nickName);
        State = RoomClientState.Idle;
        return true;
    }

    public void SetUser(string userId, string nickName) => (service.UserId, service.NickName) = (userId, nickName);

    public bool Connect(string appId, string appVersion)
    {
        if (appId.Length == 0 || appVersion.Length == 0 || !Begin(RoomClientState.Idle, RoomClientState.StartConnectMasterServer))
            return false;

        (service.AppId, service.AppVersion) = (appId, appVersion);
        isDisconnected = isConnected = false;
        return true;
    }

    public bool JoinLobby()
    {
        if (!Begin(RoomClientState.ConnectedMasterServer, RoomClientState.StartJoinLobby))
            return false;

        RoomList.Clear();
        isInLobby = false;
        return true;
    }

    public bool LeaveLobby() => Begin(RoomClientState.JoinedLobby, RoomClientState.StartLeaveLobby);

    public bool CreateRoom(
        string name,
        int players,
        IReadOnlyDictionary<string, WireValue> roomProperties,
        IReadOnlyDictionary<string, WireValue> playerProperties)
    {
        if (!EnterRoom(name, RoomClientState.StartCreateRoom))
            return false;

        maxPlayers = players;
        createdProperties = roomProperties;
        service.SetOwnProperties(playerProperties);
        return true;
    }

    public bool JoinRoom(string name, IReadOnlyDictionary<string, WireValue> playerProperties)
    {
        if (!EnterRoom(name, RoomClientState.StartJoinRoom))
            return false;

        isRejoin = false;
        service.SetOwnProperties(playerProperties);
        return true;
    }

    /// <summary>Takes the own place in a room again, with the properties that it has.</summary>
    public bool RejoinRoom(string name)
    {
        if (!EnterRoom(name, RoomClientState.StartJoinRoom))
            return false;

        isRejoin = true;
        return true;
    }

    public bool LeaveRoom() => Begin(RoomClientState.JoinedRoom, RoomClientState.StartLeaveRoom);

    /// <summary>Leaves for good before the game ends, for there is no further frame. What is left to do is to disconnect.</summary>
    public void LeaveAtOnce()
    {
        if (State is RoomClientState.JoinedRoom)
            service.LeaveAtOnce();
    }

    /// <summary>
    /// Gives up the room while the connection to it is lost, so that nobody goes back to it. The service gives up the place by itself.
    /// </summary>
    public void ForgetRoom()
    {
        roomName = "";
        if (State is not (RoomClientState.StartRetryJoinRoom or RoomClientState.RetryJoiningRoom))
            return;

        service.Disconnect();
        WaitForRetry();
    }

    /// <summary>Closes the line for good; the listener hears nothing of it.</summary>
    public void Disconnect()
    {
        service.Disconnect();
        errors.Clear();
        Forget();
        State = State is RoomClientState.None ? RoomClientState.None : RoomClientState.Idle;
    }

    /// <summary>Tells the others in the room something. False, and nothing is kept, while one is in no room.</summary>
    public bool SendEvent(byte code, IReadOnlyDictionary<byte, WireValue> content)
    {
        if (State is not RoomClientState.JoinedRoom || CurrentRoom is null || content.Count == 0 || code > HighestEvent)
            return false;

        service.RaiseEvent(code, content);
        return true;
    }

    /// <summary>What was said goes out with the next update, without waiting for more.</summary>
    public void SendAtOnce() => sendTimer.Expire();

    public bool SetRoomCustomProperties(IReadOnlyDictionary<string, WireValue> properties)
    {
        if (State is not RoomClientState.JoinedRoom || CurrentRoom is null || properties.Count == 0)
            return false;

        service.ChangeRoomProperties(properties);
        return true;
    }

    /// <summary>Sets properties of the own player.</summary>
    public bool SetPlayerCustomProperties(IReadOnlyDictionary<string, WireValue> properties)
    {
        if (State is not RoomClientState.JoinedRoom || CurrentRoom is null || properties.Count == 0)
            return false;

        service.ChangeOwnProperties(properties);
        return true;
    }

    /// <summary>For trying out what a bad line does.</summary>
    public void SimulateConnectionLoss(bool isOn) => service.SimulateLoss(isOn);

    /// <summary>To be called once a frame.</summary>
    public void Update()
    {
        PumpNetwork();
        UpdateState();
        while (errors.TryDequeue(out RoomErrorData? error))
            Listener?.OnDidError(error.Error, error.Code, error.Message);
    }

    private void PumpNetwork()
    {
        if (dispatchTimer.IsElapsed)
        {
            foreach (RoomReport report in service.Dispatch())
                Take(report);

            dispatchTimer.Restart();
        }

        if (sendTimer.IsElapsed)
        {
            service.SendOutgoing();
            sendTimer.Restart();
        }
    }

    private bool Begin(RoomClientState expected, RoomClientState next)
    {
        if (State != expected)
            return false;

        State = next;
        isRefused = false;
        LatestErrorData = new RoomErrorData();
        return true;
    }

    private bool EnterRoom(string name, RoomClientState next)
    {
        if (name.Length == 0 || !Begin(RoomClientState.ConnectedMasterServer, next))
            return false;

        roomName = name;
        isConnected = isInRoom = false;
        return true;
    }

    private void RaiseError(RoomErrorKind kind, int code = 0, string message = "")
    {
        LatestErrorData = new RoomErrorData(kind, code, message);
        errors.Enqueue(LatestErrorData);
    }
}
