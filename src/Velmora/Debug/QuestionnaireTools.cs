using System.Collections;
using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Chapters;

namespace Velmora.Debug;

/// <summary>Asks a questionnaire again, for those who write one: the server forgets the answers first.</summary>
public static class QuestionnaireTools
{
    /// <summary>Shows it on its page.</summary>
    public static IEnumerator DebugQuestionnaire(int questionId)
    {
        yield return Forget();
        Questionnaire? questionnaire = null;
        yield return FirstQuestionnairePageWindow.SendGetQuestionnaire(questionId, answer => questionnaire = answer);
        if (questionnaire is not { IsAnswered: false })
            yield break;

        questionnaire.QuestionId = questionId;
        UIManager.ChangeWindow(
            "Windows/FirstQuestionnairePage",
            new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = questionnaire },
            _ => UIManager.OnBackWindow());
    }

    /// <summary>Shows it in the browser, and counts it as skipped here.</summary>
    public static IEnumerator SendQuestionnairePage(int questionId)
    {
        if (MVPConfigAsset.Current.QuestionnaireURL.Length == 0)
        {
            GlobalSceneManager.ShowMessageModal("This build has no questionnaires on the web: mvp_config.json names no QuestionnaireURL.", "Error", null);
            yield break;
        }

        yield return Forget();
        Questionnaire? questionnaire = null;
        yield return FirstQuestionnairePageWindow.SendGetQuestionnaire(questionId, answer => questionnaire = answer);
        if (questionnaire is not { IsAnswered: false })
            yield break;

        ModalWebView? page = ModalWebView.Show();
        while (page.Alive() is not null)
            yield return null;

        questionnaire.QuestionId = questionId;
        questionnaire.IsSkip = true;
        yield return FirstQuestionnairePageWindow.SendAnswerQuestionnaire(questionnaire);
    }

    private static IEnumerator Forget() => PageRequest.Wait(ApiManager.Instance.RequestClearQuestionnaire(
        MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())?.PlovraId ?? 0));
}
