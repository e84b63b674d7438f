using System.Collections;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Service;
using Velmora.Services;

namespace Velmora.UI.Matching;

/// <summary>Lets the player open a room, or go to that of the friend. On the way in it connects to the room service.</summary>
public sealed class MatchingCreateOrFindPageWindow : MatchingPageWindow
{
    /// <summary>How many rooms are tried whose numbers others have.</summary>
    private const int MostTries = 30;

    private const int LargestNumber = 99998;

    private PageState state;

    private enum PageState
    {
        /// <summary>The player can choose.</summary>
        Ope = 1,

        /// <summary>Something is under way, or the page is being left.</summary>
        Wait = 2,
    }

    /// <summary>Leads to where the player has read with a friend, who finds that room, too.</summary>
    public Button? Return { get; set; }

    /// <summary>The name of the room that has a number: each story has rooms of its own.</summary>
    public static string MakeRoomIdString(string number) => $"{AppUtility.GetPackageName()}_{number}";

    public override void Open()
    {
        base.Open();
        state = PageState.Wait;
        Return!.SceneObject.IsActive = KeptRoom.IsFor(AppUtility.GetPackageName());
        Return.SceneObject.Child<Label>("Label").SetText(string.Format(MasterDataManager.I18N("ROOM_RETURN"), KeptRoom.Number));
        StartTask(Arrive());
    }

    /// <summary>The line can break while the player thinks.</summary>
    protected override void OnFrame()
    {
        if (state is PageState.Ope && !Session.IsConnected)
            GiveUp();
    }

    private void GiveUp()
    {
        state = PageState.Wait;
        TellLostLine(GuidePage);
    }

    private IEnumerator Arrive()
    {
        yield return GlobalSceneManager.Busily(Connect());
        if (CanEnterRoom)
            state = PageState.Ope;
        else
            GiveUp();
    }

    private void OnClickCreate()
    {
        if (state is not PageState.Ope)
            return;

        state = PageState.Wait;
        StartTask(Create());
    }

    private IEnumerator Create()
    {
        bool isThere = false;
        yield return GlobalSceneManager.Busily(Work());
        if (isThere)
        {
            ServerLogSender.SendMatchingCreateRoom();
            GoTo(JoinPage);
            yield break;
        }

        if (CanEnterRoom)
        {
            state = PageState.Ope;
            Tell("KVS31_DLG_14_TITLE", "KVS31_DLG_14_DESC");
        }
        else
        {
            GiveUp();
        }

        IEnumerator Work()
        {
            yield return Connect();
            for (int tries = 0; tries < MostTries && !isThere && (tries == 0 || IsNameTaken); tries++)
            {
                Outcome created = Session.CreateRoom(MakeRoomIdString($"{Random.Shared.Next(1, LargestNumber + 1):D5}"));
                yield return created;
                isThere = created.IsSuccess;
            }
        }
    }

    private static bool IsNameTaken => Session.Client?.RoomClient.LatestErrorData?.Code == RoomErrorData.NameTaken;

    private void OnClickFind() => Leave(FindPage);

    private void OnClickReturn() => Leave(JoinPage);

    private void OnClickBack() => Leave(GuidePage);

    private void Leave(string page)
    {
        if (state is not PageState.Ope)
            return;

        state = PageState.Wait;
        GoTo(page);
    }
}
