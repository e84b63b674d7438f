using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Login;

/// <summary>Stands where a story for learners may come one day. It counts as played, and the questions follow.</summary>
public sealed class FirstTutorialPageWindow : HXUIWindow
{
    public override void Open()
    {
        base.Open();
        UIManager.Instance.FadeCanvas(true);
    }

    private void OnClickStart() => UIManager.Instance.FadeCanvas(false, () => ModalMessage.Show(
        "チュートリアルのシナリオを再生したことにする", () => UIManager.ChangeWindow("Windows/FirstQuestionnairePage")));
}
