using System.Collections;
using Velmora.Data.Master;
using Velmora.Server.Transport;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.Server;

/// <summary>How a page asks the server: the player sees that the game is busy, and can press nothing meanwhile.</summary>
public static class PageRequest
{
    /// <summary>Sends once and waits for the end of it, good or bad.</summary>
    /// <param name="request">Calls the first action on success or the second one on failure.</param>
    /// <param name="onEnd">Hears which of the two it was.</param>
    public static IEnumerator Send(Action<Action, Action> request, Action<bool>? onEnd = null)
    {
        var answer = new Outcome();
        HXUIModal? wait = GlobalSceneManager.ShowLoading();
        request(answer.Succeed, answer.Fail);
        yield return answer;

        wait.Alive()?.Hide();

        // Who reads without the server hears of it only where something was asked of it.
        if (!answer.IsSuccess && NetworkManager.IsServerLeft && !GlobalSceneManager.IsShowModal<ModalMessage>())
            yield return GlobalSceneManager.TellPlayer(MasterDataManager.I18N("NETWORK_DEFAULT_ERROR"), MasterDataManager.I18N("TITLE_ERROR"));

        onEnd?.Invoke(answer.IsSuccess);
    }
}
