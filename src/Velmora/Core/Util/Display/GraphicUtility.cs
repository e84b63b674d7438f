using Velmora.Engine.UI;

namespace Velmora.Core.Util.Display;

/// <summary>Small operations on graphics and their objects.</summary>
public static class GraphicUtility
{
    /// <summary>Changes how opaque a picture is; its colours stay.</summary>
    public static void SetAlpha(this Graphic graphic, float alpha) => graphic.Color = graphic.Color.WithAlpha(alpha);

    /// <summary>Hangs an object under another one; it stays where it is to be seen.</summary>
    public static void SetParentKeepWorldPosition(this SceneObject target, SceneObject parent) => target.SetParent(parent, keepWorld: true);

    /// <summary>Destroys everything below an object; until the end of the frame it is still there.</summary>
    public static void DestroyAllChildren(this SceneObject target)
    {
        foreach (SceneObject child in target.Children)
            child.Destroy();
    }
}
