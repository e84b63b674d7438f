using Velmora.UI.Framework.Widgets.Paging;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Title;

/// <summary>Tells a new player how the game is read.</summary>
public sealed class TitleTutorialPageWindow : OneWayPageWindow
{
    protected override void GoOn() => Hide();

    private void OnClickMenu() => ModalCommonMenu.Show();
}
