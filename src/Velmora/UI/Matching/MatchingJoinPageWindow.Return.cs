using System.Collections;
using Velmora.Data.Master;
using Velmora.Multiplayer;
using Velmora.UI.Dialogs;

namespace Velmora.UI.Matching;

// Who was in a story with a friend comes back to their room, which is made anew when nobody is there.
public sealed partial class MatchingJoinPageWindow
{
    /// <summary>The friend may make the room in the same moment.</summary>
    private const int MostTriesToReturn = 3;

    /// <summary>The room in which the player has begun the story, and where the friend will look.</summary>
    private bool IsKeptRoom => roomName == KeptRoom.Name;

    private IEnumerator ComeBack()
    {
        state = PageState.None;
        yield return GlobalSceneManager.Busily(FindRoom());
        if (Session.IsJoinedRoom)
            Enter();
        else if (CanEnterRoom)
            Tell("KVS05_J12_DLG_6_TITLE", "ROOM_FULL", () => GoTo(CreateOrFindPage));
        else
            OfferToTryAgain();
    }

    private static IEnumerator FindRoom()
    {
        yield return Connect();
        for (int tries = 0; tries < MostTriesToReturn && CanEnterRoom; tries++)
        {
            yield return Session.JoinRoom(KeptRoom.Name);
            if (CanEnterRoom)
                yield return Session.CreateRoom(KeptRoom.Name);
        }
    }

    private void OfferToTryAgain() => ModalMessage.Show(new()
    {
        [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("KVS31_DLG_10_TITLE"),
        [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("LOBBY_UNREACHABLE"),
        [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("BUTTON_TRY_AGAIN"),
        [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N("MENU_LEAVE"),
        [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() => StartTask(ComeBack())),
        [ModalMessage.PARAM_CALLBACK_CANCEL] = (Action)LeaveMeeting,
    });
}
