using System.Collections;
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
        bool? isAccepted = null;
        HXUIModal? wait = GlobalSceneManager.ShowLoading();
        request(() => isAccepted = true, () => isAccepted = false);
        while (isAccepted is null)
            yield return null;

        wait.Alive()?.Hide();
        onEnd?.Invoke(isAccepted.Value);
    }
}
