using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>Shows a background exactly while a scroll view is there.</summary>
public sealed class ScrollBgItem : HXUIComponent
{
    public SceneObject? Scroll { get; set; }

    public Image? Bg { get; set; }

    protected override void OnFrame()
    {
        if (Scroll is not null && Bg is not null)
            Bg.Enabled = Scroll.IsActive;
    }
}
