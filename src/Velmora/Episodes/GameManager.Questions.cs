using System.Collections;
using Velmora.Server.Answers;
using Velmora.UI.Game;
using Velmora.UI.Game.Chapters;

namespace Velmora.Episodes;

// What the makers would like to hear from two who have read together.
public sealed partial class GameManager
{
    private const int AfterFirstChapter = 2;
    private const int AfterEpisode = 3;

    /// <summary>Asks a questionnaire of the server, unless the player has answered it before.</summary>
    private static IEnumerator AskQuestions(int id)
    {
        Questionnaire? questions = null;
        yield return FirstQuestionnairePageWindow.SendGetQuestionnaire(id, found => questions = found);
        if (questions is not { IsAnswered: false })
            yield break;

        questions.QuestionId = id;
        bool isDone = false;
        GameUIManager ui = GameUIManager.Instance;
        bool wasHidden = ui.TextBoxHidden;
        ui.TextBoxHidden = true;
        ui.OpenFirstQuestionnairePage(
            new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = questions }, _ => isDone = true);
        while (!isDone)
            yield return null;

        ui.TextBoxHidden = wasHidden;
    }

    private IEnumerator LeaveEnding()
    {
        if (!IsSolo)
            yield return AskQuestions(AfterEpisode);

        BackToHome();
    }
}
