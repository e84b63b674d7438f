using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer.Rooms.Service;

namespace Velmora.Debug.Rooms;

/// <summary>The buttons of the room test scene. Each can be pressed where the line would do what it says.</summary>
public sealed class RoomDebugMenuView : Component
{
    private const int RoomCount = 5;

    private int roomNumber = 1;

    public Button? LeaveButton { get; set; }

    public Button? ChangeUserButton { get; set; }

    public Button? ConnectButton { get; set; }

    public Button? SimTimeoutButton { get; set; }

    /// <summary>What leads into a room or the lobby.</summary>
    public IReadOnlyList<Button> EnterButtons { get; set; } = [];

    /// <summary>What changes the room that one is in.</summary>
    public IReadOnlyList<Button> RoomButtons { get; set; } = [];

    public Label? RoomNameText { get; set; }

    public Label? PlayScenarioButtonText { get; set; }

    public Label? SimTimeoutEnableText { get; set; }

    public string RoomName => $"test-room-0{roomNumber}";

    public void Show(RoomClientState state, TestScenarioStatus status, bool isLossSimulated)
    {
        bool isOutside = state is RoomClientState.ConnectedMasterServer;
        bool isInRoom = state is RoomClientState.JoinedRoom;
        bool isInLobby = state is RoomClientState.JoinedLobby;
        ConnectButton!.Interactable = ChangeUserButton!.Interactable = state is RoomClientState.Idle;
        LeaveButton!.Interactable = isInRoom || isInLobby;
        SimTimeoutButton!.Interactable = isOutside || isInRoom || isInLobby;
        foreach (Button button in EnterButtons)
            button.Interactable = isOutside;

        foreach (Button button in RoomButtons)
            button.Interactable = isInRoom;

        RoomNameText!.Text = $"<{RoomName}>";
        PlayScenarioButtonText!.Text = status is TestScenarioStatus.Playing ? "Pause" : "Play";
        SimTimeoutEnableText!.Text = $"Loss <{(isLossSimulated ? "Disable" : "Enable")}>";
    }

    private void OnClickChangeRoomName() => roomNumber = (roomNumber % RoomCount) + 1;
}
