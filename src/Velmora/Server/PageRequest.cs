using System.Collections;
using Velmora.Data.Master;
using Velmora.Server.Transport;
using Velmora.UI.Dialogs;

namespace Velmora.Server;

/// <summary>How a page asks the server: the player sees that the game is busy, and can press nothing meanwhile.</summary>
public static class PageRequest
{
    /// <summary>Waits for the end of a request, good or bad.</summary>
    public static IEnumerator Wait(ServerAnswer answer)
    {
        yield return GlobalSceneManager.Busily(answer);

        // Who reads without the server hears of it only where something was asked of it.
        if (!answer.IsAccepted && NetworkManager.IsServerLeft && !GlobalSceneManager.IsShowModal<ModalMessage>())
            yield return GlobalSceneManager.TellPlayer(MasterDataManager.I18N("NETWORK_DEFAULT_ERROR"), MasterDataManager.I18N("TITLE_ERROR"));
    }
}
