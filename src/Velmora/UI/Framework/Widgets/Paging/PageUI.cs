using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Paging;

/// <summary>Shows the page of a scroll view on a row of toggles, which are named "Toggle0" and the page's number from 0.</summary>
public sealed class PageUI : Component
{
    private Toggle[] toggles = [];

    public ScrollRectSnap? ScrollTarget { get; set; }

    public void ChangePage()
    {
        if (toggles.FirstOrDefault(toggle => toggle.Name == $"Toggle0{ScrollTarget?.HIndex}") is { } current)
            current.IsChecked = true;
    }

    protected override void OnStart() => toggles = [.. SceneObject.Children.Select(child => child.GetComponent<Toggle>()).OfType<Toggle>()];
}
