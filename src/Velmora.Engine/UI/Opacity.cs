using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>How opaque an object shows: by its canvas group, or else by the colour of its graphic or renderer.</summary>
internal static class Opacity
{
    public static float Get(SceneObject node)
    {
        if (node.GetComponent<CanvasGroup>() is { } group)
            return group.Alpha;

        return node.GetComponent<Graphic>()?.Color.A ?? node.GetComponent<Renderer>()?.Color.A ?? 1;
    }

    public static void Set(SceneObject node, float alpha)
    {
        if (node.GetComponent<CanvasGroup>() is { } group)
            group.Alpha = alpha;
        else if (node.GetComponent<Graphic>() is { } graphic)
            graphic.Color = graphic.Color.WithAlpha(alpha);
        else if (node.GetComponent<Renderer>() is { } renderer)
            renderer.Color = renderer.Color.WithAlpha(alpha);
    }
}
