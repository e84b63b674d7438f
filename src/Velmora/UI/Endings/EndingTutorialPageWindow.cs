using Velmora.UI.Framework.Managers;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.UI.Endings;

/// <summary>Tells that a story has several endings, and where they are kept.</summary>
public sealed class EndingTutorialPageWindow : OneWayPageWindow
{
    /// <summary>What one player alone is told, and what two are.</summary>
    public SceneObject? SoloText { get; set; }

    public SceneObject? GroupText { get; set; }

    public override void Open()
    {
        base.Open();
        SoloText!.IsActive = GameManager.Instance.IsSolo;
        GroupText!.IsActive = !GameManager.Instance.IsSolo;
    }

    protected override void GoOn()
    {
        UIManager.RemoveHistory();
        UIManager.ChangeWindow("Windows/EndingListPage", new() { [EndingListPageWindow.PARAM_IS_TITLE] = true });
    }
}
