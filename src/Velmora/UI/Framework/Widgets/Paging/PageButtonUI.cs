using Velmora.Core.Util.Display;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>Keeps the button on its object off until the player has seen the last page of a scroll view.</summary>
public sealed class PageButtonUI : Component
{
    private Button? button;
    private Label? label;

    public ScrollRectSnap? ScrollTarget { get; set; }

    public void ChangePage()
    {
        if (button is null or { Interactable: true } || ScrollTarget is not { } pages || pages.HIndex < pages.HPageNum - 1)
            return;

        button.Interactable = true;
        label?.SetAlpha(button.NormalColor.A);
    }

    protected override void OnStart()
    {
        button = SceneObject.GetComponent<Button>();
        if (button is null)
            return;

        button.Interactable = false;
        label = SceneObject.GetComponentBelow<Label>();
        label?.SetAlpha(button.DisabledColor.A);
    }
}
