using System.Numerics;
using Velmora.Core.Util.Display;
using Velmora.Engine.Drawing;

namespace Velmora.Stage.Layers;

/// <summary>
/// Fits the object's sprite to the view of the main camera, once, when it wakes. The sprite must be anchored at its middle, and the
/// object's parent stand in front of the camera.
/// </summary>
public sealed class ScreenFit : Component
{
    private SpriteRenderer? cachedRenderer;

    public enum FitType
    {
        /// <summary>Covers the view; what is too much is cut off.</summary>
        NOBORDER = 0,

        /// <summary>Fills the view, out of shape if need be.</summary>
        EXACTFIT = 1,

        /// <summary>As large as it can be seen whole.</summary>
        SHOWALL = 2,
        WIDTHFIT = 3,
        HEIGHTFIT = 4,
    }

    public enum VerticalPivot
    {
        CENTER = 0,
        BOTTOM = 1,
        TOP = 2,
    }

    public enum HorizontalPivot
    {
        CENTER = 0,
        RIGHT = 1,
        LEFT = 2,
    }

    public FitType Type { get; set; }

    public VerticalPivot yPivot { get; set; }

    public HorizontalPivot xPivot { get; set; }

    public SpriteRenderer? Renderer => SceneObject.GetComponentCached(ref cachedRenderer);

    public void Fit()
    {
        Transform.LocalScale = Vector3.One;
        if (Renderer?.Sprite?.Bounds.Size is not { X: > 0, Y: > 0 } size || Camera.Main is not { } camera)
            return;

        float height = 2 * camera.HalfHeight;
        var view = new Vector2(height * AspectModeTable.AspectRatio, height);
        Vector2 scale = view / size;
        scale = Type switch
        {
            FitType.NOBORDER => new Vector2(Math.Max(scale.X, scale.Y)),
            FitType.SHOWALL => new Vector2(Math.Min(scale.X, scale.Y)),
            FitType.WIDTHFIT => new Vector2(scale.X),
            FitType.HEIGHTFIT => new Vector2(scale.Y),
            _ => scale,
        };

        Vector2 room = Type is FitType.EXACTFIT ? Vector2.Zero : (view - (size * scale)) / 2;
        float x = xPivot switch { HorizontalPivot.RIGHT => room.X, HorizontalPivot.LEFT => -room.X, _ => 0 };
        float y = yPivot switch { VerticalPivot.TOP => room.Y, VerticalPivot.BOTTOM => -room.Y, _ => 0 };
        Transform.LocalPosition = new Vector3(x, y, Transform.LocalPosition.Z);
        Transform.LocalScale = new Vector3(scale, 1);
    }

    public void Clear()
    {
        if (Renderer is { } renderer)
            renderer.Sprite = null;
    }

    protected override void OnWake() => Fit();
}
