using System.Numerics;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Layout;

/// <summary>Places children in cells of one size, row by row.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set => Change(ref field, value); } = new(100);

    public Vector2 Spacing { get; set => Change(ref field, value); }

    /// <summary>How many cells a row has; 0 leaves it to <see cref="Rows"/>, or else to the width.</summary>
    public int Columns { get; set => Change(ref field, value); }

    /// <summary>How many rows all cells are spread over while <see cref="Columns"/> is 0; 0 sets no number.</summary>
    public int Rows { get; set => Change(ref field, value); }

    internal override LayoutWish GetWish(int axis)
    {
        int count = FindChildren().Count;
        int columns = GetColumns(count);
        int cells = axis == 0 ? Math.Min(columns, count) : (count + columns - 1) / columns;
        float size = Padding.Along(axis) + Length(cells, axis);
        return new LayoutWish(size, size);
    }

    internal override void Arrange(int axis)
    {
        List<LayoutTransform> children = FindChildren();
        int columns = GetColumns(children.Count);
        int used = axis == 0 ? Math.Min(columns, children.Count) : (children.Count + columns - 1) / columns;
        float free = Layout.Size[axis] - Padding.Along(axis) - Length(used, axis);
        float start = Padding.Before(axis) + (free * Alignment(axis));
        for (int i = 0; i < children.Count; i++)
        {
            int cell = axis == 0 ? i % columns : i / columns;
            Place(children[i], axis, start + (cell * (CellSize[axis] + Spacing[axis])), CellSize[axis]);
        }
    }

    private int GetColumns(int count)
    {
        if (Columns > 0)
            return Columns;

        if (Rows > 0)
            return Math.Max(1, (count + Rows - 1) / Rows);

        // A width that holds the cells exactly must not lose one to rounding.
        const float Slack = 0.001f;
        float step = CellSize.X + Spacing.X;
        float room = Layout.Size.X - Padding.Along(0) + Spacing.X + Slack;
        return step > 0 ? Math.Max(1, (int)(room / step)) : Math.Max(1, count);
    }

    private float Length(int cells, int axis) => (cells * CellSize[axis]) + (Math.Max(0, cells - 1) * Spacing[axis]);
}
