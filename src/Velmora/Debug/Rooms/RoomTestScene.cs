using Velmora.Engine.UI;
using Velmora.Engine.UI.Keys;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Debug.Rooms;

/// <summary>
/// Tries the rooms by hand, with two windows: they connect, meet, and count together. At every tenth number the counter waits until both
/// have pressed the right key; who comes back goes on where the room is.
/// </summary>
public sealed class RoomTestScene : Component, IKeyHandler
{
    private const string NickNameSetting = "NickName";
    private const string UserIdSetting = "UserId";

    private readonly IntervalTimer commandTimer = new(1000);
    private readonly IntervalTimer syncTimer = new(1000);

    private string nickName = "";
    private string userId = "";

    /// <summary>-1 until a room has said where it is.</summary>
    private int currentCommandId = -1;

    /// <summary>The key that both have to press before the counter goes on; 0 while it does not wait.</summary>
    private int rightChoiceIndex;

    public RoomTestClient? RoomTestClient { get; set; }

    public RoomDebugStatusView? StatusView { get; set; }

    public RoomDebugMenuView? MenuView { get; set; }

    public Label? LogText { get; set; }

    private RoomClient Client => RoomTestClient!.Client;

    private TestRoom? Room => RoomTestClient!.Room;

    /// <summary>1, 2 and 3 are the answers that the counter waits for.</summary>
    public bool OnKey(Key key)
    {
        if (key is < Key.Digit1 or > Key.Digit3)
            return false;

        if (rightChoiceIndex > 0)
            Room?.LocalPlayer?.SetChoiceIndex(key - Key.Digit0);

        return true;
    }

    protected override void OnStart()
    {
        nickName = Engine.Platform.Settings.GetString(NickNameSetting);
        userId = Engine.Platform.Settings.GetString(UserIdSetting);
        RoomTestClient!.Initialize(userId, nickName);
        if (nickName.Length == 0)
            OnClickChangeUser();
    }

    protected override void OnFrame()
    {
        if (RoomTestClient!.CanPlayScenario)
            UpdateScenario(Room!, Room!.LocalPlayer!);

        RoomTestClient.ManagedUpdate();
        if (Client.UserId != userId)
        {
            userId = Client.UserId;
            Engine.Platform.Settings.SetString(UserIdSetting, userId);
            Engine.Platform.Settings.Save();
        }

        StatusView!.Show(Client);
        MenuView!.Show(Client.State, Room?.RoomProperties.ScenarioStatus.GetValue() ?? default, Client.IsSimulationEnabled);
        LogText!.Text = Describe().Replace("\t", "    ", StringComparison.Ordinal);
    }

    private void UpdateScenario(TestRoom room, TestPlayer self)
    {
        if (currentCommandId < 0)
            TakeUp(room, self);

        if (rightChoiceIndex > 0)
            WaitForChoices(room, self);
        else
            Count(room, self);

        if (!syncTimer.IsElapsed)
            return;

        self.PlayerProperties.CommandId.SetValue(currentCommandId);
        syncTimer.Restart();
    }

    /// <summary>Goes on behind the last point that anybody in the room has passed.</summary>
    private void TakeUp(TestRoom room, TestPlayer self)
    {
        int latest = room.Players.Values.Max(player => player.PlayerProperties.LatestSyncPoint.GetValue());
        currentCommandId = latest + 1;
        self.PlayerProperties.LatestSyncPoint.SetValue(latest);
        self.PlayerProperties.CommandId.SetValue(currentCommandId);
        commandTimer.Restart();
    }

    private void WaitForChoices(TestRoom room, TestPlayer self)
    {
        if (room.Players.Values.Any(player => player.ChoiceIndex != rightChoiceIndex))
            return;

        rightChoiceIndex = 0;
        self.PlayerProperties.LatestSyncPoint.SetValue(currentCommandId);
        currentCommandId++;
        commandTimer.Restart();
    }

    private void Count(TestRoom room, TestPlayer self)
    {
        commandTimer.Interval = (int)(1000 / room.RoomProperties.ScenarioSpeed.GetValue());
        if (!commandTimer.IsElapsed)
            return;

        currentCommandId++;
        commandTimer.Restart();
        if (currentCommandId % 10 != 0)
            return;

        rightChoiceIndex = (((currentCommandId / 10) - 1) % 3) + 1;
        self.SetChoiceIndex(0);
    }

    private string Describe() => Client.State switch
    {
        RoomClientState.JoinedRoom when Room is { } room => $"[Scenario Info]\n{DescribeScenario(room)}\n\n{room.ToDebugString()}",
        RoomClientState.JoinedLobby when Client.RoomList.Count == 0 => "[Room List]\n\t(Empty room list)",
        RoomClientState.JoinedLobby =>
            $"[Room List]\n{string.Join('\n', Client.RoomList.Select(room => $"\t{room.Name} ({room.PlayerCount}/{room.MaxPlayers})"))}",
        _ => "",
    };

    private string DescribeScenario(TestRoom room) => room switch
    {
        { IsFull: false } => "\tWait Play Scenario",
        _ when rightChoiceIndex == 0 => $"\tAuto Play Scenario\n\t\tCurrentCommandId: {currentCommandId}",
        _ => "\tSelect Choice: Please key press 1 or 2 or 3.\n"
            + $"\t\tCurrentCommandId: {currentCommandId}\n\t\tRightChoiceIndex: {rightChoiceIndex}",
    };

    private void OnClickConnect() => RoomTestClient!.StartRoomTest();

    /// <summary>Makes a new user; the service gives it a number.</summary>
    private void OnClickChangeUser()
    {
        userId = "";
        nickName = $"usr-{Random.Shared.Next(1, 99)}";
        Client.SetUser(userId, nickName);
        Engine.Platform.Settings.Delete(UserIdSetting);
        Engine.Platform.Settings.SetString(NickNameSetting, nickName);
        Engine.Platform.Settings.Save();
    }

    private void OnClickCreateRoom() => Client.CreateRoom(
        MenuView!.RoomName, 2, new TestRoomCustomProperties().GetDefaultProperties(), new TestPlayerCustomProperties().DefaultValues());

    private void OnClickJoinRoom() => Client.JoinRoom(MenuView!.RoomName, new TestPlayerCustomProperties().DefaultValues());

    private void OnClickRejoinRoom() => Client.RejoinRoom(MenuView!.RoomName);

    private void OnClickJoinLobby() => Client.JoinLobby();

    private void OnClickLeave()
    {
        if (!Client.LeaveRoom())
            Client.LeaveLobby();
    }

    private void OnClickChangeScenarioSpeed() => Room?.RoomProperties.ScenarioSpeed.SetNext();

    private void OnClickPlayScenario() => Room?.RoomProperties.ScenarioStatus.SetNext();

    private void OnClickSimTimeout() => RoomTestClient!.SimulateTimeout(!Client.IsSimulationEnabled);
}
