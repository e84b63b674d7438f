using Velmora.UI.Framework.Widgets.Paging;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Login;

/// <summary>Tells how two players read a story together, and leads to where they meet.</summary>
public sealed class FirstDescriptionPageWindow : OneWayPageWindow
{
    public ScrollRectSnap? Pages { get; set; }

    /// <summary>Leads nowhere from the first page where there is nothing to read alone.</summary>
    public SceneObject? Back { get; set; }

    public override void Open()
    {
        base.Open();
        Back!.IsActive = LoginScreen.CanChooseKindOfPlay;
    }

    protected override void GoOn()
    {
        GameManager.TutorialEnd();
        GlobalSceneManager.LoadMatchingScene();
    }

    private void OnClickMenu() => ModalCommonMenu.Show();

    private void OnClickBack()
    {
        if (Pages!.HIndex > 0)
            Pages.ScrollTo(Pages.HIndex - 1);
        else
            Leave(LoginScreen.GoBack);
    }
}
