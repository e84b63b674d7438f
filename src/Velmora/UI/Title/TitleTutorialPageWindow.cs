using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.UI.Title;

/// <summary>Tells a new player how the game is read.</summary>
public sealed class TitleTutorialPageWindow : OneWayPageWindow
{
    protected override void GoOn() => Hide();
}
