using Velmora.Shop.Reviews;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Chapters;

/// <summary>Stands between a story's end and what follows: the title, or the story from its start. A reset that fails leaves the page there.</summary>
public sealed class GameQuestionnairePageWindow : HXUIWindow
{
    /// <summary>Keeps the place of a word about other apps.</summary>
    private const string OtherApps = "別アプリ誘導導線";

    private void OnClickNext()
    {
        if (GetParameter<bool>(GameUIManager.PARAM_IS_OVER_STORY))
            ModalReview.ShowStoryReview(
                null, _ => GlobalSceneManager.ShowMessageModal(OtherApps, "", GameManager.Instance.BackToHome), hideOtherModals: true);
        else
            GameManager.Instance.BeginAgain();
    }
}
