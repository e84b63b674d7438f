using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.Objects;

/// <summary>
/// A rectangle placed against the rectangle of its parent: by anchors (parts of the parent's size), a pivot,
/// an offset of the pivot and an offset of the size. Layouts that wait are computed before anything is read.
/// </summary>
public sealed class LayoutTransform : Transform
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeOffset = new(100);
    private Vector2? rootSize;
    private Vector2 size;
    private bool isSizeOld = true;
    private float depth;
    private long frameOfJoining = -1;

    internal LayoutTransform(SceneObject sceneObject)
        : base(sceneObject)
    {
    }

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Resize(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Resize(ref anchorMax, value);
    }

    /// <summary>The point of the own rectangle that is placed, and about which it turns and scales.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Move(ref pivot, value);
    }

    /// <summary>The pivot's distance from its place between the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            LayoutQueue.Settle();
            return anchoredPosition;
        }
        set
        {
            Move(ref anchoredPosition, value);

            // Whoever makes a child for a layout often gives it a place too: in that frame the layout has the last word.
            if (frameOfJoining == Clock.FrameCount)
                LayoutQueue.Add(this);
        }
    }

    /// <summary>What the size adds to the distance of the anchors; the size itself where both anchors are one point.</summary>
    public Vector2 SizeOffset
    {
        get
        {
            LayoutQueue.Settle();
            return sizeOffset;
        }
        set => Resize(ref sizeOffset, value);
    }

    /// <summary>Distance of the lower left corner from the lower anchor.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - (SizeOffset * pivot);
        set
        {
            Vector2 change = value - OffsetMin;
            SizeOffset -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// <summary>Distance of the upper right corner from the upper anchor.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + (SizeOffset * (Vector2.One - pivot));
        set
        {
            Vector2 change = value - OffsetMax;
            SizeOffset += change;
            AnchoredPosition += change * pivot;
        }
    }

    /// <summary>Setting it gives this size whatever the anchors are.</summary>
    public Vector2 Size
    {
        get
        {
            LayoutQueue.Settle();
            if (isSizeOld)
            {
                size = rootSize ?? (((anchorMax - anchorMin) * ParentSize) + sizeOffset);
                isSizeOld = false;
            }

            return size;
        }
        set => SizeOffset = value - ((anchorMax - anchorMin) * ParentSize);
    }

    /// <summary>The own rectangle around the pivot.</summary>
    public Rect Rect
    {
        get
        {
            Vector2 current = Size;
            return new Rect(-pivot * current, current);
        }
    }

    /// <summary>The pivot relative to the pivot of the parent.</summary>
    public override Vector3 LocalPosition
    {
        get
        {
            LayoutQueue.Settle();
            return new Vector3(AnchorPoint + anchoredPosition, depth);
        }
        set
        {
            if (depth != value.Z)
            {
                depth = value.Z;
                Moved();
            }

            AnchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
        }
    }

    /// <summary>The upright rectangle that holds this one on the screen, in view pixels from the bottom-left.</summary>
    public Rect ScreenRect => Rect.Transform(WorldMatrix * ToView);

    /// <summary>The layout that places the children, while it is on.</summary>
    internal LayoutGroup? Group { get; set; }

    /// <summary>What sizes this rectangle by its content, while it is on.</summary>
    internal ContentFitter? Fitter { get; set; }

    private Matrix4x4 ToView => SceneObject.GetComponentInParents<Canvas>()?.ToView ?? Matrix4x4.Identity;

    private Vector2 ParentSize => Parent is LayoutTransform parent ? parent.Size : Vector2.Zero;

    private Vector2 ParentPivot => Parent is LayoutTransform parent ? parent.pivot : Vector2.Zero;

    /// <summary>Where the pivot lies without an offset, seen from the parent's pivot.</summary>
    private Vector2 AnchorPoint => (anchorMin + ((anchorMax - anchorMin) * pivot) - ParentPivot) * ParentSize;

    /// <summary>Fills the parent's rectangle but for a margin.</summary>
    public void Fill(float margin = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SizeOffset = new Vector2(-2 * margin);
        AnchoredPosition = (pivot - new Vector2(0.5f)) * SizeOffset;
    }

    /// <summary>The point of the own space that shows at a point of the screen; none while the rectangle is seen from its edge.</summary>
    public Vector2? ScreenToLocal(Vector2 point) => ScreenToLocal(point, ToView);

    /// <inheritdoc cref="ScreenToLocal(Vector2)"/>
    internal Vector2? ScreenToLocal(Vector2 point, in Matrix4x4 toView)
    {
        // However the rectangle is turned in space, only what the view shows of its axes counts.
        Matrix4x4 matrix = WorldMatrix * toView;
        var flat = new Matrix3x2(matrix.M11, matrix.M12, matrix.M21, matrix.M22, matrix.M41, matrix.M42);
        return Matrix3x2.Invert(flat, out Matrix3x2 inverse) ? Vector2.Transform(point, inverse) : null;
    }

    /// <summary>The size of a canvas, which nothing but its view decides.</summary>
    internal void SetRootSize(Vector2? value)
    {
        if (rootSize == value)
            return;

        rootSize = value;
        Resized();
    }

    internal override void TakeOver(Transform other)
    {
        base.TakeOver(other);
        if (other is not LayoutTransform layout)
            return;

        AnchorMin = layout.AnchorMin;
        AnchorMax = layout.AnchorMax;
        Pivot = layout.Pivot;
        SizeOffset = layout.SizeOffset;
        AnchoredPosition = layout.AnchoredPosition;
    }

    internal override void ParentChanged()
    {
        frameOfJoining = Clock.FrameCount;
        Resized();
    }

    internal override void ChildrenChanged() => LayoutQueue.Add(this);

    private void Move(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;

        field = value;
        Moved();
    }

    private void Resize(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;

        field = value;
        Resized();
    }

    /// <summary>The size may have changed, and so may those of all below that follow it.</summary>
    private void Resized()
    {
        Moved();
        LayoutQueue.Add(this);
        if (isSizeOld)
            return;

        isSizeOld = true;
        foreach (SceneObject child in SceneObject.ChildList)
        {
            if (child.Transform is LayoutTransform layout)
                layout.Resized();
        }
    }
}
