using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;

namespace Velmora.UI.Framework.Widgets.Lists;

/// <summary>
/// Lets the content of a scroll view fade out towards the upper and the lower edge, on any background. The upper band grows
/// with the way that the content has been scrolled.
/// </summary>
public sealed class VerticalSoftMaskScrollRect : Component
{
    private readonly Material material = new("VerticalSoftMask");
    private ScrollView? scrollRect;
    private LayoutTransform? maskRect;
    private float maxTopEdgePixels;

    /// <summary>The height of the upper band; setting it also sets the most that it grows to.</summary>
    public float TopEdgePixels
    {
        get;
        set
        {
            field = maxTopEdgePixels = value;
            SetShaderValues();
        }
    }

    public float BottomEdgePixels
    {
        get;
        set
        {
            field = value;
            SetShaderValues();
        }
    }

    /// <summary>Gives a scroll view soft edges of a height. Content that comes later stays hard; another call softens it too.</summary>
    public static VerticalSoftMaskScrollRect Create(ScrollView view, float edgePixels)
    {
        LayoutTransform viewport = view.Viewport ?? throw new InvalidOperationException($"{view} has no content.");
        viewport.SceneObject.GetComponent<PictureMask>()?.Destroy();
        viewport.SceneObject.GetOrAddComponent<RectClip>();

        VerticalSoftMaskScrollRect mask = view.Content!.SceneObject.GetOrAddComponent<VerticalSoftMaskScrollRect>();
        mask.maskRect = viewport;
        mask.scrollRect = view;
        mask.TopEdgePixels = mask.BottomEdgePixels = edgePixels;
        mask.ApplyMaterial(mask.SceneObject);
        return mask;
    }

    /// <summary>The window may change its size at any time, so the bands follow it each frame.</summary>
    protected override void OnLateFrame() => SetShaderValues();

    private void ApplyMaterial(SceneObject target)
    {
        if (target.Children.Count == 0)
            target.GetComponent<Graphic>()?.Material = material;
        else
            target.Children.ForEach(ApplyMaterial);
    }

    /// <summary>The shader counts in parts of the screen, from its top.</summary>
    private void SetShaderValues()
    {
        if (maskRect.Alive() is null || scrollRect?.Content is not { } content)
            return;

        Rect window = maskRect!.ScreenRect;
        Vector2 screen = Screen.Size;
        float unit = window.Size.Y / Math.Max(1, maskRect.Size.Y) / screen.Y;
        float top = Math.Clamp(content.AnchoredPosition.Y, 0, maxTopEdgePixels) * unit;
        float bottom = BottomEdgePixels * unit;
        material.Set("_yMin", 1 - (window.Max.Y / screen.Y) + top);
        material.Set("_yMax", 1 - (window.Min.Y / screen.Y) - bottom);
        material.Set("_yRangeTop", top);
        material.Set("_yRangeBottom", bottom);
    }
}
