using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.Engine.Tests.UI;

/// <summary>A test on a canvas of 600 × 800 view pixels, whose player moves the pointer and presses its button.</summary>
public abstract class CanvasTest : EngineTest
{
    protected CanvasTest()
    {
        Backend.WindowSize = (600, 800);
        Root = new SceneObject("canvas", isLayout: true);
        Root.AddComponent<Canvas>();
    }

    protected SceneObject Root { get; }

    /// <summary>A component on a new rectangle, placed from the lower left corner of its parent.</summary>
    protected T Place<T>(string name, Rect area, SceneObject? parent = null)
        where T : Component, new()
    {
        var node = new SceneObject(name, parent ?? Root, isLayout: true);
        var layout = (LayoutTransform)node.Transform;
        layout.AnchorMin = layout.AnchorMax = layout.Pivot = Vector2.Zero;
        layout.AnchoredPosition = area.Min;
        layout.SizeOffset = area.Size;
        return node.AddComponent<T>();
    }

    protected void MoveTo(float x, float y)
    {
        Backend.Next.Pointer = new Vector2(x, y);
        Step();
    }

    protected void Press(float x, float y) => Press(new Vector2(x, y));

    protected void Click(float x, float y) => Tap(new Vector2(x, y));

    /// <summary>The names of what the last frame drew, in order.</summary>
    protected IEnumerable<string> Drawn() => Backend.LastFrame!.Items.Select(item => ((Component)item.Source!).Name);
}
