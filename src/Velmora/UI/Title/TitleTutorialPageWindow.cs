using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Framework.Widgets;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.UI.Title;

/// <summary>Three pages that tell a new player how the game is read. The way on shows with the last one.</summary>
public sealed class TitleTutorialPageWindow : HXUIWindow
{
    private bool isIdle;

    public SceneObject? ButtonTarget { get; set; }

    public ScrollRectSnap? ScrollRectSnap { get; set; }

    public PageManager? PageManager { get; set; }

    public override void Open()
    {
        base.Open();
        isIdle = false;
        UIManager.Instance.FadeCanvas(true, () => isIdle = true);
    }

    public override void Init()
    {
        PageManager!.SetCount(ScrollRectSnap!.HPageNum);
        ButtonTarget!.IsActive = false;
        ChangePage();
    }

    /// <summary>Once it is there, the way on stays when the player turns back.</summary>
    private void ChangePage()
    {
        PageManager!.SetPage(ScrollRectSnap!.HIndex);
        ButtonTarget!.IsActive |= ScrollRectSnap.HIndex >= ScrollRectSnap.HPageNum - 1;
    }

    private void OnClickStart()
    {
        if (!isIdle)
            return;

        isIdle = false;
        UIManager.Instance.FadeCanvas(false, Hide);
    }
}
