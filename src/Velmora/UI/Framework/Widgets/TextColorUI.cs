using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Gives all texts that a page's scroll view shows at the start one colour.</summary>
public sealed class TextColorUI : Component
{
    public Color TextColor { get; set; } = Color.White;

    protected override void OnStart()
    {
        foreach (Label label in SceneObject.FindPath("SafeArea/Middle/Scroll View")?.GetComponentsBelow<Label>() ?? [])
            label.Color = TextColor;
    }
}
