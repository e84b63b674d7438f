using Velmora.Services;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Login;

/// <summary>Lets the player choose between a story for one and one for two.</summary>
public sealed class SelectPlayModePageWindow : HXUIWindow
{
    private bool isChosen;

    public SceneObject? SelectLanguageButton { get; set; }

    public override void Open()
    {
        base.Open();
        isChosen = false;
        SelectLanguageButton!.IsActive = LanguageChoice.IsOffered;
        UIManager.Instance.FadeCanvas(true);
    }

    private void OnClickSelectLanguageButton() => LanguageChoice.Offer();

    private void OnClickSoloPlayButton() => Choose(isSolo: true);

    private void OnClickGroupButton() => Choose(isSolo: false);

    private void Choose(bool isSolo)
    {
        if (isChosen)
            return;

        isChosen = true;
        LoginScreen.ChangeKindOfPlay(isSolo);
        ServerLogSender.SendScenarioChoice(GameManager.Instance.PackageName);
        Hide();
    }
}
