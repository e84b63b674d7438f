using System.Collections;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Data.Master.Languages;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.Server.Transport;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Title;

namespace Velmora.UI.Login;

/// <summary>Lets the player choose one of the languages that the server offers or, without one, the game itself.</summary>
public static class LanguageChoice
{
    private static IReadOnlyList<LanguageMasterData> Languages => MasterDataManager.Instance.Choices;

    /// <summary>True where there is something to choose.</summary>
    public static bool IsOffered => Languages.Count > 1;

    /// <summary>Asks until the player has chosen, and tells the place of the language in the list.</summary>
    public static IEnumerator Ask(Action<int> onChosen)
    {
        ModalLanguage? dialog = Show(onChosen, allowHide: false);
        while (dialog.Alive() is not null)
            yield return null;
    }

    /// <summary>Lets the player change the language. When the server has taken it, everything that shows speaks it.</summary>
    public static void Offer() => Show(place => GameManager.Instance.StartTask(Change(Languages[place])), allowHide: true);

    private static IEnumerator Change(LanguageMasterData language)
    {
        bool hasServer = NetworkManager.FindInstance() is { IsAuthed: true, IsOffline: false };
        if (hasServer)
        {
            ServerAnswer changed = ApiManager.Instance.RequestLanguageSelect(language.LanguageId);
            yield return PageRequest.Wait(changed);
            if (!changed.IsAccepted)
                yield break;
        }
        else
        {
            UserDataManager.Instance.ChangeLanguage(language);
        }

        I18nComponent.TranslateAll();

        // How the story is called in that language only the server knows.
        if (hasServer && MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName()) is { } story)
            yield return PageRequest.Wait(ApiManager.Instance.RequestProductPage(story.PlovraId));

        Scenes.FindAll<StoryCover>().ForEach(cover => cover.Load());
    }

    internal static ModalLanguage? Show(Action<int> onChosen, bool allowHide, Action? onCancel = null) => GlobalSceneManager.ShowModal<ModalLanguage>(
        ModalTemplateTable.Language,
        new()
        {
            [ModalList.PARAM_TITLE_TEXT] = MasterDataManager.I18N("LANGUAGE_TITLE"),
            [ModalList.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N(allowHide ? "LANGUAGE_CHANGE_MESSAGE" : "LANGUAGE_MESSAGE"),
            [ModalList.PARAM_DEFAULT_VALUE] = (MasterDataManager.GetDefaultLanguage() ?? Languages.FirstOrDefault(language => language.IsoName == MasterDataManager.LanguageCode))?.Title,
            [ModalList.PARAM_OPTIONS] = (List<string>)[.. Languages.Select(language => language.Title ?? "")],
            [ModalList.PARAM_SELECT] = onChosen,
            [ModalList.PARAM_CANCEL] = onCancel,
            [ModalList.PARAM_ALLOW_HIDE] = allowHide,
        });
}
