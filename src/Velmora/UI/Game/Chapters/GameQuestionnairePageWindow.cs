using Velmora.Shop.Reviews;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Chapters;

/// <summary>Stands between a story's end and what follows: the title, or the story from its start. A reset that fails leaves the page there.</summary>
public sealed class GameQuestionnairePageWindow : HXUIWindow
{
    private void OnClickNext()
    {
        if (GetParameter<bool>(GameUIManager.PARAM_IS_OVER_STORY))
            ModalReview.ShowStoryReview(null, _ => GameManager.Instance.BackToHome(), hideOtherModals: true);
        else
            GameManager.Instance.BeginAgain();
    }
}
