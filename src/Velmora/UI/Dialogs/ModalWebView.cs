using Velmora.Core.Configuration;
using Velmora.Core.Constants.Templates;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.UI.Framework;

namespace Velmora.UI.Dialogs;

/// <summary>Has the player answer a questionnaire on the web: the page opens in the browser, and here it says where.</summary>
public sealed class ModalWebView : HXUIModal
{
    public Label? Address { get; set; }

    private static string QuestionnairePage => MVPConfigAsset.Current.QuestionnaireURL + UserDataManager.Instance.UserStatus.UserId;

    public static ModalWebView? Show(Action<UIParameters>? onClosed = null) =>
        GlobalSceneManager.ShowModal<ModalWebView>(ModalTemplateTable.WebView, onClosed: onClosed);

    public override void OnOpen()
    {
        Address.SetText(QuestionnairePage);
        OnClickReload();
    }

    private void OnClickReload() => Browser.Open(QuestionnairePage);
}
