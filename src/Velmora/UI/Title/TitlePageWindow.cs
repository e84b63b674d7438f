using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Title;

/// <summary>The first page: it offers to begin the story, or to go on with one that was begun.</summary>
public sealed class TitlePageWindow : HXUIWindow
{
    /// <summary>The button for a story that was not begun yet.</summary>
    public SceneObject? Begin { get; set; }

    /// <summary>The buttons for one that was.</summary>
    public SceneObject? Resumption { get; set; }

    public override void Open()
    {
        base.Open();
        GameManager.Instance.SetPackageName(MVPConfigAsset.Current.PackageName, isSolo: true);
        bool wasBegun = GameManager.Instance.HasPlaceToContinue();
        Begin!.IsActive = !wasBegun;
        Resumption!.IsActive = wasBegun;
        UIManager.Instance.FadeCanvas(true);
    }

    private void OnClickContinue() => GameManager.Instance.StartPackage(fromStart: false);

    private void OnClickBegin() => GameManager.Instance.StartPackage(fromStart: true);

    private void OnClickNewGame() => GlobalSceneManager.ShowMessageModal(
        MasterDataManager.I18N("TITLE_BEGIN_AGAIN_MESSAGE"), MasterDataManager.I18N("TITLE_BEGIN_AGAIN"), OnClickBegin, () => { });
}
