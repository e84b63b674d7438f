using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.UI.Login;

/// <summary>Tells how two players read a story together, and leads to where they meet.</summary>
public sealed class FirstDescriptionPageWindow : OneWayPageWindow
{
    protected override void GoOn()
    {
        GameManager.TutorialEnd();
        GlobalSceneManager.LoadMatchingScene();
    }
}
