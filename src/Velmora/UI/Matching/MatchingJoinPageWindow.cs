using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets;

namespace Velmora.UI.Matching;

/// <summary>
/// The lobby of a room: the player sees whether the friend is there, and one of them starts. Who starts is the master of the room, so
/// that there is always exactly one.
/// </summary>
public sealed partial class MatchingJoinPageWindow : MatchingPageWindow
{
    private PageState state;
    private PageState stateBeforeRetry;
    private bool isCreator;

    /// <summary>The room's whole name, also while the player is still on the way there.</summary>
    private string roomName = "";

    private HXUIModal? wait;

    /// <summary>Asks whether to leave the room. Meanwhile the friend may come, go and start.</summary>
    private ModalMessage? farewell;

    private enum PageState
    {
        /// <summary>Something else decides how it goes on: a dialog, a fade, the next scene.</summary>
        None,

        /// <summary>The friend isn't there yet.</summary>
        Wait,

        /// <summary>Both are there.</summary>
        Ready,

        /// <summary>The creator has started and waits for the friend's game to say that it heard.</summary>
        SyncStart,

        /// <summary>The friend's game has heard, and waits for what the server says.</summary>
        StartWait,

        /// <summary>The server is asked: by the creator where the pair stands, by the friend's game which play it is.</summary>
        WaitResponseRoomConfirm,

        /// <summary>One of the games is too old, and the friend's has to hear of it first.</summary>
        VersionErrorSyncWait,

        /// <summary>The line is down, and is being made again.</summary>
        NetworkRetryWait,
    }

    /// <summary>The number to tell the friend, digit by digit.</summary>
    public Label? RoomNumber { get; set; }

    public Label? Title { get; set; }

    public TimedNotice? Copied { get; set; }

    public PlayerInfoBoard? OwnBoard { get; set; }

    public PlayerInfoBoard? PartnerBoard { get; set; }

    public Button? StartButton { get; set; }

    /// <summary>Says that the place in the story is kept, and for whom.</summary>
    public Label? KeptNote { get; set; }

    /// <summary>Stands in the place of the button while there is nothing to press.</summary>
    public Label? WaitStartText { get; set; }

    private string Number => GroupRoom.NumberOf(roomName);

    private static GroupScenarioClient? Client => Session.Client;

    private static GroupPlayer? Own => Client?.LocalPlayer;

    private static GroupPlayer? Partner => Client?.Room?.Partner is { RoomState: PlayerRoomState.Active } partner ? partner : null;

    /// <summary>The friend stands in this lobby too, and not somewhere in the story.</summary>
    private static bool IsPartnerHere => Client is { IsRoomReady: true }
        && Partner is { AppVersion.Value: not null, MatchingSceneState.Value: MatchingSceneState.None or MatchingSceneState.SyncStart };

    public override void Open()
    {
        base.Open();
        hasStartedItself = false;
        roomName = Client?.Room?.Name ?? KeptRoom.Name;
        RoomNumber!.Text = string.Join(' ', Number.AsEnumerable());
        KeptNote!.SceneObject.IsActive = IsKeptRoom;
        if (Client?.Room is null)
        {
            ShowPlayers();
            StartTask(ComeBack());
        }
        else
            Enter();
    }

    public override void Hide()
    {
        StopWaiting();
        base.Hide();
    }

    protected override void OnFrame()
    {
        // Whoever has pressed "Leave" leaves, whatever the friend does in that moment.
        if (state is PageState.None || farewell.Alive() is { IsAnswering: true } || !CheckLine())
            return;

        // In a new room the own player appears a little later.
        if (Own is { AppVersion.Value: null })
            Say(MatchingSceneState.None);

        bool isPair = Client is { IsRoomReady: true };
        hasStartedItself &= isPair;
        if (isPair)
            FollowPartner();
        else if (state is PageState.VersionErrorSyncWait)
            EndVersionError();
        else if (state is not PageState.Wait)
            ResetToWait();

        ShowPlayers();
    }

    private void Enter()
    {
        // The room may have been left for good before.
        Client!.Room!.RoomProperties.IsMatchingEnd.SetValue(false);
        ResetToWait();
    }

    private static bool IsRetrying(RoomClientState state) => state is RoomClientState.Disconnected
        or RoomClientState.StartRetryConnectMasterServer
        or RoomClientState.RetryConnectingMasterServer
        or RoomClientState.StartRetryJoinRoom
        or RoomClientState.RetryJoiningRoom;

    /// <summary>Waits while the line is made again. False while there is none.</summary>
    private bool CheckLine()
    {
        if (!Session.IsConnected)
        {
            state = PageState.None;
            StopWaiting();
            CloseFarewell();
            if (IsKeptRoom)
                StartTask(ComeBack());
            else
                TellLostLine(CreateOrFindPage);

            return false;
        }

        bool isRetrying = IsRetrying(Client!.RoomClient.State);
        if (isRetrying && state is not PageState.NetworkRetryWait)
        {
            (stateBeforeRetry, state) = (state, PageState.NetworkRetryWait);
            WaitBusily();
        }
        else if (!isRetrying && state is PageState.NetworkRetryWait)
        {
            state = stateBeforeRetry;
            StopWaiting();
        }

        return !isRetrying;
    }

    private void ResetToWait()
    {
        question?.Stop();
        StopWaiting();
        state = PageState.Wait;
        Say(MatchingSceneState.None);
        ShowPlayers();
    }

    /// <summary>Tells the friend's game where this one stands, and which one it is.</summary>
    private static void Say(MatchingSceneState state)
    {
        Own?.MatchingSceneState.Set(state);
        Own?.AppVersion.Set(new AppVersion(AppUtility.GetAppVersion(), AppUtility.GetOsType()));
    }

    private void ShowPlayers()
    {
        isCreator = Client is { IsLocalPlayerMaster: true };
        bool isReady = state is PageState.Ready;
        OwnBoard!.Show(isThere: true);
        PartnerBoard!.Show(Partner is not null);
        Title!.Text = MasterDataManager.I18N(Partner is null ? "KVS05_J11_TITLE" : "KVS05_J11_TITLE_GUEST");
        KeptNote!.Text = MasterDataManager.I18N(Partner is null || HasStoryBegun ? "LOBBY_PLACE_KEPT" : "LOBBY_SOMEBODY_ELSE");
        StartButton!.SceneObject.IsActive = isCreator && isReady;
        WaitStartText!.SceneObject.IsActive = !StartButton.SceneObject.IsActive;
        WaitStartText.Text = MasterDataManager.I18N(Partner is null ? "LOBBY_WAITING" : isReady ? "LOBBY_FRIEND_STARTS" : "LOBBY_FRIEND_ON_THE_WAY");
    }

    private void OnClickCopyId()
    {
        Clipboard.Text = Number;
        Copied!.Show();
    }

    private void OnClickBack()
    {
        // A friend who has started may be kept waiting by the server.
        if (state is not (PageState.Wait or PageState.Ready or PageState.StartWait))
            return;

        farewell = ModalMessage.Show(new()
        {
            [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("KVS05_J11_DLG_4_TITLE"),
            [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("KVS05_J11_DLG_4_DESC"),
            [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("MENU_LEAVE"),
            [ModalMessage.PARAM_IS_FAREWELL] = true,
            [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() => LeaveRoom(IsKeptRoom ? LeaveMeeting : () => GoTo(isCreator ? CreateOrFindPage : FindPage))),
            [ModalMessage.PARAM_CALLBACK_CANCEL] = ModalMessage.JustClose,
        });
    }

    /// <summary>A room that cannot be left is left all the same: the page that follows makes a line of its own.</summary>
    private void LeaveRoom(Action onLeft)
    {
        state = PageState.None;
        StartTask(Leave());

        IEnumerator Leave()
        {
            yield return GlobalSceneManager.Busily(Session.LeaveRoom(isNotify: false));
            onLeft();
        }
    }

    private void CloseFarewell()
    {
        farewell.Alive()?.Hide();
        farewell = null;
    }

    private void WaitBusily() => wait ??= GlobalSceneManager.ShowLoading();

    private void StopWaiting()
    {
        wait.Alive()?.Hide();
        wait = null;
    }
}
