using Velmora.Multiplayer;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Matching;

/// <summary>
/// Where two players meet. Who is in a room still, because the partner has to come back there, goes to its lobby at once; and so does who
/// comes back to a story.
/// </summary>
public sealed class MatchingScreen : HXUIWindow
{
    protected override void OnStart()
    {
        UIManager.Instance.FadeCanvasDirectly(false);
        bool isInRoom = GroupScenarioManager.FindInstance() is { IsConnected: true, Client.Room: not null };
        bool comesBack = KeptRoom.IsAwaited && KeptRoom.IsFor(AppUtility.GetPackageName());
        KeptRoom.IsAwaited = false;
        UIManager.ChangeWindow(isInRoom || comesBack ? "Windows/MatchingJoinPage" : "Windows/MatchingInviteFriendPage");
    }
}
