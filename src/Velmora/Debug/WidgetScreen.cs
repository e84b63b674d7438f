using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Widgets.Paging;

namespace Velmora.Debug;

/// <summary>Shows all widgets, for those who draw new pages: the scene WidgetScene.</summary>
public sealed class WidgetScreen : HXUIWindow
{
    public PageManager? Marks { get; set; }

    public override void Init()
    {
        Marks?.SetCount(3);
        Marks?.SetPage(1);
    }

    private void OnMessage() => ModalMessage.Show(
        string.Join(' ', Enumerable.Repeat("A text that is too long for its dialog scrolls.", 40)), "ModalMessage", null, ModalMessage.JustClose);
}
