using Velmora.Core;
using Velmora.Data.Master;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Title;

/// <summary>The first page: it offers to go on with the story, or to begin it anew.</summary>
public sealed class TitlePageWindow : HXUIWindow
{
    public override void Open()
    {
        base.Open();
        UIManager.Instance.FadeCanvas(true);
    }

    private void OnClickContinue()
    {
    }

    private void OnClickNewGame() => GlobalSceneManager.ShowMessageModal(
        MasterDataManager.I18N("TITLE_BEGIN_AGAIN_MESSAGE"),
        MasterDataManager.I18N("TITLE_BEGIN_AGAIN"),
        () => { },
        () => { });
}
