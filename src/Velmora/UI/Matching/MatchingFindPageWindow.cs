using System.Collections;
using Velmora.Debug;
using Velmora.Engine.UI.TextFields;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Server.Transport;
using Velmora.Services;

namespace Velmora.UI.Matching;

/// <summary>Takes the number that the friend has said, and goes to that room.</summary>
public sealed class MatchingFindPageWindow : MatchingPageWindow
{
    private bool isJoining;

    public InputField? Number { get; set; }

    /// <summary>Leads developers to a room without a number to tell each other.</summary>
    public SceneObject? DebugRooms { get; set; }

    public override void Open()
    {
        base.Open();
        DebugRooms!.IsActive = DebugManager.IsDebugBuild;
        isJoining = false;
        Number!.Text = "";
    }

    public override void ExecuteAfterOneFrame() => Number!.Ask();

    private void OnClickMatching()
    {
        if (Number!.Text.Length == 0)
            Tell("KVS05_J12_DLG_5_TITLE", "KVS05_J12_DLG_5_DESC", Number.Ask);
        else if (!isJoining)
            StartTask(Join(Number.Text));
    }

    private void OnClickFind() => MatchingScreen.ShowDebugRoomList(room => StartTask(CreateOrJoin(room)));

    /// <summary>Whoever comes first makes the room.</summary>
    private IEnumerator CreateOrJoin(string number)
    {
        yield return GlobalSceneManager.Busily(Connect());
        Outcome created = Session.CreateRoom(MatchingCreateOrFindPageWindow.MakeRoomIdString(number));
        yield return GlobalSceneManager.Busily(created);
        if (created.IsSuccess)
            GoTo(JoinPage);
        else
            yield return Join(number);
    }

    private IEnumerator Join(string number)
    {
        isJoining = true;
        ServerLogSender.SendMatchingRoomSearch(number);
        yield return GlobalSceneManager.Busily(Connect());
        Outcome joined = Session.JoinRoom(MatchingCreateOrFindPageWindow.MakeRoomIdString(number));
        yield return GlobalSceneManager.Busily(joined);
        isJoining = false;
        if (joined.IsSuccess)
            GoTo(JoinPage);
        else if (!CanEnterRoom)
            TellLostLine(CreateOrFindPage);
        else
            Tell("KVS05_J12_DLG_6_TITLE", FindReason(), Number!.Ask);
    }

    private static string FindReason()
    {
        if (Session.Client!.RoomClient.LatestErrorData.Code == RoomErrorData.RoomFull)
            return "ROOM_FULL";

        return NetworkManager.IsForThisMachine ? "ROOM_NOT_HERE" : "KVS05_J12_DLG_6_DESC";
    }

    private void OnClickBack() => GoTo(CreateOrFindPage);
}
