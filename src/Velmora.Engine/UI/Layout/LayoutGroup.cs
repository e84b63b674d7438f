using System.Numerics;
using Velmora.Engine.Objects;
using Velmora.Engine.Text;

namespace Velmora.Engine.UI.Layout;

/// <summary>Places the active children of its object within its rectangle, in their order.</summary>
public abstract class LayoutGroup : Component
{
    private readonly List<LayoutTransform> children = [];

    public Padding Padding { get; set => Change(ref field, value); }

    /// <summary>Where the children stand when they leave room.</summary>
    public HorizontalAlignment Horizontal { get; set => Change(ref field, value); }

    /// <inheritdoc cref="Horizontal"/>
    public VerticalAlignment Vertical { get; set => Change(ref field, value); }

    /// <summary>How large the group likes to be along an axis.</summary>
    internal abstract LayoutWish GetWish(int axis);

    /// <summary>Gives the children their sizes and places along an axis.</summary>
    internal abstract void Arrange(int axis);

    protected override void OnEnabled()
    {
        Layout.Group = this;
        LayoutQueue.Add(Layout);
    }

    protected override void OnDisabled()
    {
        LayoutQueue.Add(Layout);
        Layout.Group = null;
    }

    /// <summary>The children that take part.</summary>
    protected List<LayoutTransform> FindChildren()
    {
        children.Clear();
        foreach (SceneObject child in SceneObject.ChildList)
        {
            if (child is { IsActive: true, IsDestroyed: false, Transform: LayoutTransform layout }
                && child.GetComponent<LayoutElement>() is not { IsFree: true, Enabled: true })
            {
                children.Add(layout);
            }
        }

        return children;
    }

    /// <summary>How much of the free room lies before the children: 0, a half or all of it.</summary>
    protected float Alignment(int axis) => (axis == 0 ? (int)Horizontal : (int)Vertical) / 2f;

    /// <summary>Puts a child's edge at a distance from the left or the top, and gives it a size.</summary>
    protected static void Place(LayoutTransform child, int axis, float start, float size)
    {
        float anchor = axis == 0 ? 0 : 1;
        child.AnchorMin = With(child.AnchorMin, axis, anchor);
        child.AnchorMax = With(child.AnchorMax, axis, anchor);
        child.SizeOffset = With(child.SizeOffset, axis, size);
        float pivot = child.Pivot[axis] * size;
        child.AnchoredPosition = With(child.AnchoredPosition, axis, axis == 0 ? start + pivot : pivot - start - size);
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        LayoutQueue.Add(this);
    }

    private static Vector2 With(Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }
}
