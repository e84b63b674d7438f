using Velmora.UI.Framework.Managers;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.UI.Endings;

/// <summary>Tells that a story has several endings, and where they are kept.</summary>
public sealed class EndingTutorialPageWindow : OneWayPageWindow
{
    static EndingTutorialPageWindow() => GameLoop.Resetting += () => IsDue = false;

    /// <summary>Set at the end of a solo story: the title shows this page next, if the story has more than one ending.</summary>
    public static bool IsDue { get; set; }

    /// <summary>What one player alone is told, and what two are.</summary>
    public SceneObject? SoloText { get; set; }

    public SceneObject? GroupText { get; set; }

    public override void Open()
    {
        base.Open();
        SoloText!.IsActive = GameManager.Instance.IsSolo;
        GroupText!.IsActive = !GameManager.Instance.IsSolo;
    }

    /// <summary>After an ending the way leads back to the title; whoever asked for the endings sees them.</summary>
    protected override void GoOn()
    {
        if (IsDue)
        {
            IsDue = false;
            UIManager.OnBackWindow();
            return;
        }

        UIManager.RemoveHistory();
        UIManager.ChangeWindow("Windows/EndingListPage", new() { [EndingListPageWindow.PARAM_IS_TITLE] = true });
    }
}
