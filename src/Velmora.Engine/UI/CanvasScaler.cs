using System.Numerics;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>
/// Lets a canvas keep the size it was designed for, whatever the view's size is. Where the shapes differ, the canvas gets
/// longer along one side, or <see cref="Match"/> says what is kept.
/// </summary>
public sealed class CanvasScaler : Component
{
    public Vector2 ReferenceSize { get; set => Change(ref field, value); } = new(800, 600);

    /// <summary>0 keeps the reference width, 1 the reference height; none keeps at least both.</summary>
    public float? Match { get; set => Change(ref field, value); }

    /// <summary>View pixels for each unit of the canvas.</summary>
    internal float GetScale(Vector2 view)
    {
        Vector2 ratio = view / ReferenceSize;
        return Match is { } match ? MathF.Pow(ratio.X, 1 - match) * MathF.Pow(ratio.Y, match) : Math.Min(ratio.X, ratio.Y);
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
