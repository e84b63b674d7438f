using System.Numerics;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>
/// Lets a canvas keep about the size it was designed for, whatever the view's size is. Where the shapes differ,
/// <see cref="Match"/> says whether the width is kept, the height, or something between.
/// </summary>
public sealed class CanvasScaler : Component
{
    public Vector2 ReferenceSize { get; set => Change(ref field, value); } = new(800, 600);

    /// <summary>0 keeps the reference width, 1 the reference height.</summary>
    public float Match { get; set => Change(ref field, value); }

    /// <summary>View pixels for each unit of the canvas.</summary>
    internal float GetScale(Vector2 view)
    {
        Vector2 ratio = view / ReferenceSize;
        return MathF.Pow(ratio.X, 1 - Match) * MathF.Pow(ratio.Y, Match);
    }

    protected override void OnEnabled() => FitCanvas();

    protected override void OnDisabled() => FitCanvas();

    private void Change<T>(ref T field, T value)
    {
        field = value;
        if (IsActiveAndEnabled)
            FitCanvas();
    }

    private void FitCanvas() => SceneObject.GetComponent<Canvas>()?.Fit();
}
