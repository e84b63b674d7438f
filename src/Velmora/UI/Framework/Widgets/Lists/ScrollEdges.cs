using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>Stands on a scroll view and shows a soft edge wherever there is more to see.</summary>
public sealed class ScrollEdges : Component
{
    /// <summary>Units from the end at which an edge is at its full strength.</summary>
    private const float Depth = 60;

    public CanvasGroup? Top { get; set; }

    public CanvasGroup? Bottom { get; set; }

    protected override void OnLateFrame()
    {
        if (SceneObject.GetComponent<ScrollView>() is not { Content: { } content, Viewport: { } window } view)
            return;

        float hidden = Math.Max(0, content.Size.Y - window.Size.Y);
        float above = hidden * (1 - view.Position.Y);
        Top?.Alpha = Math.Clamp(above / Depth, 0, 1);
        Bottom?.Alpha = Math.Clamp((hidden - above) / Depth, 0, 1);
    }
}
