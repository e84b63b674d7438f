using Velmora.Multiplayer;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Matching;

/// <summary>
/// Where two players meet. Who is in a room still, because the partner has to come back there, goes to its lobby at once; and so does who
/// comes back to a story.
/// </summary>
public sealed class MatchingScreen : HXUIWindow
{
    private static readonly List<string> DebugRooms = ["test-room-01", "test-room-02", "test-room-03", "test-room-04", "test-room-05"];

    /// <summary>Lets a developer choose one of a few rooms in which to try something together.</summary>
    public static void ShowDebugRoomList(Action<string> onSelect) => ModalList.Show(
        "Select Room", DebugRooms, title: "", defaultValue: DebugRooms[0], room => onSelect(DebugRooms[room]), allowHide: false);

    protected override void OnStart()
    {
        UIManager.Instance.FadeCanvasDirectly(false);
        bool isInRoom = GroupScenarioManager.FindInstance() is { IsConnected: true, Client.Room: not null };
        bool comesBack = KeptRoom.IsAwaited && KeptRoom.IsFor(AppUtility.GetPackageName());
        UIManager.ChangeWindow(isInRoom || comesBack ? "Windows/MatchingJoinPage" : "Windows/MatchingInviteFriendPage");
    }
}
