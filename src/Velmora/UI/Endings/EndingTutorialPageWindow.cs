using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;

namespace Velmora.UI.Endings;

/// <summary>Tells that a story has several endings, and where they are kept.</summary>
public sealed class EndingTutorialPageWindow : HXUIWindow
{
    private bool isIdle;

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
        isIdle = true;
        UIManager.Instance.FadeCanvas(true);
    }

    /// <summary>After an ending the way leads back to the title; whoever asked for the endings sees them.</summary>
    private void OnClickStart()
    {
        if (!isIdle)
            return;

        isIdle = false;
        bool wasDue = IsDue;
        IsDue = false;
        UIManager.Instance.FadeCanvas(false, () =>
        {
            if (wasDue)
            {
                UIManager.OnBackWindow();
                return;
            }

            UIManager.RemoveHistory();
            UIManager.ChangeWindow("Windows/EndingListPage", new() { [EndingListPageWindow.PARAM_IS_TITLE] = true });
        });
    }
}
