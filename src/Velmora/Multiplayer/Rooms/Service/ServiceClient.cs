using System.Diagnostics;
using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms.Service;

/// <summary>
/// Speaks with the room service and keeps what it shows. Nothing changes and nothing is reported but inside <see cref="Dispatch"/>, and
/// nothing goes out before <see cref="SendOutgoing"/>.
/// </summary>
/// <param name="open">Opens a new line; a server that was started again may have another address.</param>
public sealed partial class ServiceClient(Func<IRoomLine> open)
{
    private static readonly TimeSpan PatienceForConnection = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan BetweenCalls = TimeSpan.FromMilliseconds(250);
    private static readonly TimeSpan PatienceForAnswers = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan PatienceAtEnd = TimeSpan.FromSeconds(0.5);
    private static readonly TimeSpan LongestSimulatedLoss = TimeSpan.FromSeconds(30);

    private readonly TimeProvider time = Clock.Source;
    private readonly List<RoomMessage> outgoing = [];
    private readonly List<RoomReport> reports = [];

    private IRoomLine? line;
    private bool isGreeted;

    /// <summary>The word that answers what was asked last, and when that was; none while nothing is asked.</summary>
    private (string Word, long Since)? awaited;

    private long connectingSince;
    private long calledAt;
    private long lossSince;

    /// <summary>The room to go back to as soon as the line is up again.</summary>
    private string? roomToRejoin;

    private Dictionary<string, WireValue> ownProperties = new(StringComparer.Ordinal);

    public string AppId { get; set; } = "";

    public string AppVersion { get; set; } = "";

    /// <summary>The service says it, once connected.</summary>
    public string UserId { get; set; } = "";

    public string NickName { get; set; } = "";

    public bool IsConnected => isGreeted && line is { IsBroken: false };

    /// <summary>The room that one is in; none outside, and while the line is down.</summary>
    public ServiceRoom? CurrentRoom { get; private set; }

    /// <summary>True while the line is treated as if it carried nothing.</summary>
    public bool IsLossSimulated { get; private set; }

    public void Connect()
    {
        roomToRejoin = null;
        Greet();
    }

    /// <summary>Connects and takes the own place in the room again. Only the outcome of the latter is reported.</summary>
    public void ReconnectAndRejoin(string roomName)
    {
        roomToRejoin = roomName;
        Greet();
    }

    /// <summary>Closes the line. Nothing is reported of it.</summary>
    public void Disconnect()
    {
        CloseLine();
        reports.Clear();
    }

    public void JoinLobby() => Ask("lobby", new("lobby", true));

    public void LeaveLobby() => Ask("lobby", new("lobby", false));

    public void CreateRoom(string name, int maxPlayers, int slotTime, int emptyTime, IEnumerable<KeyValuePair<string, WireValue>> properties) =>
        Ask("joined", new("create", name, maxPlayers, slotTime, emptyTime, RoomMessage.Table(properties), RoomMessage.Table(ownProperties)));

    public void JoinRoom(string name) => Ask("joined", new("join", name, RoomMessage.Table(ownProperties)));

    public void RejoinRoom(string name) => Ask("joined", new("rejoin", name));

    public void LeaveRoom() => Ask("left", new("leave"));

    /// <summary>Leaves the room, and waits for the answer, which takes milliseconds if there is one.</summary>
    public void LeaveAtOnce()
    {
        LeaveRoom();
        SendOutgoing();
        for (long start = Stopwatch.GetTimestamp(); CurrentRoom is not null && Stopwatch.GetElapsedTime(start) < PatienceAtEnd; Thread.Sleep(1))
            Dispatch();
    }

    /// <summary>Sets what the player brings into the next room.</summary>
    public void SetOwnProperties(IEnumerable<KeyValuePair<string, WireValue>> properties) =>
        ownProperties = new(properties, StringComparer.Ordinal);

    public void ChangeRoomProperties(IEnumerable<KeyValuePair<string, WireValue>> changes) =>
        outgoing.Add(new("room", RoomMessage.Table(changes)));

    public void ChangeOwnProperties(IReadOnlyDictionary<string, WireValue> changes)
    {
        // Who comes back with older ones would throw the partner back.
        foreach ((string key, WireValue value) in changes)
            ownProperties[key] = value;

        outgoing.Add(new("player", RoomMessage.Table(changes)));
    }

    public void RaiseEvent(byte code, IReadOnlyDictionary<byte, WireValue> content) => outgoing.Add(new(
        "event", (int)code, WireValue.Map(content.Select(entry => KeyValuePair.Create((WireValue)(int)entry.Key, entry.Value)))));

    /// <summary>Has the line carry nothing for a while. After half a minute it counts as broken.</summary>
    public void SimulateLoss(bool isOn)
    {
        IsLossSimulated = isOn;
        lossSince = time.GetTimestamp();
    }

    /// <summary>Takes up everything that has arrived, and says what happened since the last call.</summary>
    public IReadOnlyList<RoomReport> Dispatch()
    {
        if (!IsLossSimulated)
            ReadLine();
        else if (IsOver(lossSince, LongestSimulatedLoss))
            Drop("It was to carry nothing for too long.");

        RoomReport[] happened = [.. reports];
        reports.Clear();
        return happened;
    }

    public void SendOutgoing()
    {
        if (IsLossSimulated || line is not { IsOpen: true })
            return;

        foreach (RoomMessage message in outgoing)
            line.Send(message.Write());

        outgoing.Clear();
    }

    private bool IsOver(long since, TimeSpan patience) => time.GetElapsedTime(since) > patience;

    private void Greet()
    {
        if (line is null or { IsBroken: true })
        {
            CloseLine();
            line = open();
            connectingSince = calledAt = time.GetTimestamp();
        }

        isGreeted = false;
        Ask("hello", new("hello", AppId, AppVersion, NickName));
    }

    private void Ask(string answer, RoomMessage message)
    {
        outgoing.Add(message);
        awaited = (answer, time.GetTimestamp());
    }

    /// <summary>What has arrived counts, however late the game looks.</summary>
    private void ReadLine()
    {
        try
        {
            while (line?.Take() is { } message)
                Hear(RoomMessage.Read(message));
        }
        catch (FormatException fault)
        {
            Drop(fault.Message);
        }

        if (line is null && awaited is null)
            return;

        if (line is null or { IsBroken: true })
            ReplaceOrDrop();
        else if (!line.IsOpen && IsOver(connectingSince, PatienceForConnection))
            Drop("It does not open.");
        else if (line.IsOpen && awaited is var (word, since) && IsOver(since, PatienceForAnswers))
            Drop($"There is no \"{word}\".");
    }

    /// <summary>A server that is just starting refuses a line; so it is tried again for a while.</summary>
    private void ReplaceOrDrop()
    {
        if (line is null || isGreeted || IsOver(connectingSince, PatienceForConnection))
        {
            Drop("It has ended.");
            return;
        }

        if (!IsOver(calledAt, BetweenCalls))
            return;

        line.Dispose();
        line = open();
        calledAt = time.GetTimestamp();
    }

    private void Drop(string reason)
    {
        Log.Info($"The line to the rooms is lost. {reason}");
        if (CurrentRoom is not null)
            reports.Add(new RoomReport.RoomLeft());

        CloseLine();
        reports.Add(new RoomReport.Disconnected());
    }

    private void CloseLine()
    {
        line?.Dispose();
        line = null;
        isGreeted = false;
        awaited = null;
        CurrentRoom = null;
        IsLossSimulated = false;
        outgoing.Clear();
    }
}
