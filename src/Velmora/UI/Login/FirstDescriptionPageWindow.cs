using Velmora.UI.Framework.Widgets.Paging;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Login;

/// <summary>Tells how two players read a story together, and leads to where they meet.</summary>
public sealed class FirstDescriptionPageWindow : OneWayPageWindow
{
    protected override void GoOn()
    {
        GameManager.TutorialEnd();
        GlobalSceneManager.LoadMatchingScene();
    }

    private void OnClickMenu() => ModalCommonMenu.Show();
}
