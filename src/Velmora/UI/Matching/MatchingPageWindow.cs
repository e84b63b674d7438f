using System.Collections;
using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Menu;
using Velmora.UI.Login;

namespace Velmora.UI.Matching;

/// <summary>A page on the way to the friend with whom a story is read.</summary>
public abstract class MatchingPageWindow : HXUIWindow
{
    protected const string InvitePage = "Windows/MatchingInviteFriendPage";
    protected const string GuidePage = "Windows/MatchingAppDownloadGuidePage";
    protected const string CreateOrFindPage = "Windows/MatchingCreateOrFindPage";
    protected const string FindPage = "Windows/MatchingFindPage";
    protected const string JoinPage = "Windows/MatchingJoinPage";

    protected static GroupScenarioManager Session => GroupScenarioManager.Instance;

    public override void Open()
    {
        base.Open();
        UIManager.Instance.FadeCanvas(true);
    }

    /// <summary>The line to the room service is there, and the player in no room.</summary>
    protected static bool CanEnterRoom => Session.Client is { RoomClient.State: RoomClientState.ConnectedMasterServer };

    protected static void GoTo(string page) => UIManager.ChangeWindow(page);

    /// <summary>Back to where the player has chosen to read with a friend, with no line left open.</summary>
    protected static void LeaveMeeting()
    {
        Session.DeleteClient();
        KeptRoom.IsAwaited = false;
        LoginScreen.GoBack();
    }

    protected static void Tell(string title, string message, Action? onOk = null) =>
        GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N(message), MasterDataManager.I18N(title), onOk);

    protected static void TellLostLine(string wayOn) => Tell("KVS31_DLG_10_TITLE", "KVS31_DLG_10_DESC", () => GoTo(wayOn));

    /// <summary>Connects to the room service, as far as the line is not there yet.</summary>
    protected static IEnumerator Connect()
    {
        yield return LeaveForgottenRoom();
        while (Session.IsConnected && !CanEnterRoom)
            yield return null;

        if (Session.IsConnected)
            yield break;

        Session.Initialize(MVPConfigAsset.Current.RoomServiceAppId, "", UserDataManager.Instance.UserStatus.MatchingIdentifier ?? "");
        yield return Session.StartConnection();
    }

    protected void OnClickMenu() => ModalCommonMenu.Show();

    /// <summary>A room that was reached after its page had given up would refuse every other one.</summary>
    private static IEnumerator LeaveForgottenRoom()
    {
        if (Session is { IsConnected: true, Client.Room: not null })
            yield return Session.LeaveRoom(isNotify: false);
    }
}
