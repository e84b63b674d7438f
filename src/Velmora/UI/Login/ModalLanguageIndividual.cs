using System.Collections;
using Velmora.Data.Master;
using Velmora.Server;

namespace Velmora.UI.Login;

/// <summary>Lets the player choose the language anywhere in the game, which then begins anew in it.</summary>
public static class ModalLanguageIndividual
{
    /// <param name="onClose">Hears when the player keeps the language.</param>
    public static void Show(Action? onClose = null)
    {
        LanguageChoice.Show(place => GameManager.Instance.StartTask(Change(place)), allowHide: true, onClose);

        IEnumerator Change(int place)
        {
            ServerAnswer answer = ApiManager.Instance.RequestLanguageSelect(MasterDataManager.Instance.Choices[place].LanguageId);
            yield return PageRequest.Wait(answer);
            if (answer.IsAccepted)
                GlobalSceneManager.ReloadLoginScene();
            else
                Show(onClose);
        }
    }
}
