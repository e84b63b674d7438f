using System.Collections;
using Velmora.Data.Master;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.UI.Framework;

namespace Velmora.Episodes;

// How a player ends the reading with a partner. The place of the two is kept by the server.
public sealed partial class GameManager
{
    /// <summary>For two who wait for the server in vain.</summary>
    public static WayOut WayOutOfRoom => new("WAY_OUT_ROOM", "MENU_LEAVE", Instance.LeaveRoom);

    /// <summary>Listens for a partner who leaves for good. In an episode that is the story's matter.</summary>
    private void FollowPair(GroupScenarioManager session) => session.MatchingEnded += () =>
    {
        if (!IsInGame)
            GlobalSceneManager.ShowMessageModal(
                MasterDataManager.I18N("KVS31_DLG_9_DESC"), MasterDataManager.I18N("KVS31_DLG_9_TITLE"), () => StartTask(BackToMeeting(isNotify: false)));
    };

    /// <summary>Tells the partner, and goes back to where players meet.</summary>
    public void LeaveRoom() => StartTask(BackToMeeting(isNotify: true));

    private static IEnumerator BackToMeeting(bool isNotify)
    {
        HXUIModal? wait = GlobalSceneManager.ShowLoading();
        yield return GroupScenarioManager.Instance.LeaveRoom(isNotify);
        wait.Alive()?.Hide();
        GlobalSceneManager.LoadMatchingScene();
    }
}
