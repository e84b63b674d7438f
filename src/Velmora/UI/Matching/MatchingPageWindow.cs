using System.Collections;
using Velmora.Data.Master;
using Velmora.Multiplayer;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Menu;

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

    protected static void GoTo(string page) => UIManager.ChangeWindow(page);

    protected static void Tell(string title, string message, Action? onOk = null) =>
        GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N(message), MasterDataManager.I18N(title), onOk);

    protected static void TellLostLine(string wayOn) => Tell("KVS31_DLG_10_TITLE", "KVS31_DLG_10_DESC", () => GoTo(wayOn));

    /// <summary>A room that was reached after its page had given up would refuse every other one.</summary>
    protected static IEnumerator LeaveForgottenRoom()
    {
        if (Session is { IsConnected: true, Client.Room: not null })
            yield return Session.LeaveRoom(isNotify: false);
    }

    protected void OnClickMenu() => ModalCommonMenu.Show();
}
