using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Layout;

/// <summary>Says how large an object is to be within the layout around it, in place of what its content says.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>Keeps the layout from placing the object at all.</summary>
    public bool IsFree { get; set => Change(ref field, value); }

    public float MinWidth { get; set => Change(ref field, value); }

    public float MinHeight { get; set => Change(ref field, value); }

    /// <summary>Where room is short, it leaves to others to become smaller: it never gets less height than its content asks for.</summary>
    public bool KeepsHeight { get; set => Change(ref field, value); }

    /// <summary>The width it likes to have; none leaves it to the content.</summary>
    public float? Width { get; set => Change(ref field, value); }

    /// <summary>The height it likes to have; none leaves it to the content.</summary>
    public float? Height { get; set => Change(ref field, value); }

    /// <summary>Its content never asks for more than this.</summary>
    public float MaxWidth { get; set => Change(ref field, value); } = float.PositiveInfinity;

    /// <inheritdoc cref="MaxWidth"/>
    public float MaxHeight { get; set => Change(ref field, value); } = float.PositiveInfinity;

    /// <summary>Its share of the width that is left over.</summary>
    public float GrowWidth { get; set => Change(ref field, value); }

    /// <summary>Its share of the height that is left over.</summary>
    public float GrowHeight { get; set => Change(ref field, value); }

    internal LayoutWish? Adjust(LayoutWish? wish, int axis)
    {
        (float min, float? preferred, float grow) = axis == 0 ? (MinWidth, Width, GrowWidth) : (MinHeight, Height, GrowHeight);
        if (wish is null && preferred is null && min == 0 && grow == 0)
            return null;

        float max = axis == 0 ? MaxWidth : MaxHeight;
        min = Math.Max(min, preferred is null ? wish?.Min ?? 0 : 0);
        float size = Math.Max(min, preferred ?? Math.Min(wish?.Preferred ?? 0, max));
        return new LayoutWish(KeepsHeight && axis == 1 ? size : min, size, Math.Max(grow, wish?.Grow ?? 0));
    }

    protected override void OnEnabled() => LayoutQueue.Add(Layout);

    protected override void OnDisabled() => LayoutQueue.Add(Layout);

    private void Change<T>(ref T field, T value)
    {
        field = value;
        LayoutQueue.Add(this);
    }
}
