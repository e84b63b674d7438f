using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>A rectangle from its lower left corner.</summary>
public readonly record struct Rect(Vector2 Min, Vector2 Size)
{
    public Rect(float x, float y, float width, float height)
        : this(new Vector2(x, y), new Vector2(width, height))
    {
    }

    /// <summary>The whole of a picture in texture coordinates.</summary>
    public static Rect Unit => new(0, 0, 1, 1);

    public Vector2 Max => Min + Size;

    public Vector2 Center => Min + (Size / 2);

    public float X => Min.X;

    public float Y => Min.Y;

    public float Width => Size.X;

    public float Height => Size.Y;

    public static Rect FromCorners(Vector2 min, Vector2 max) => new(min, max - min);

    public bool Contains(Vector2 point) => point.X >= Min.X && point.Y >= Min.Y && point.X < Max.X && point.Y < Max.Y;

    /// <summary>The upright rectangle that holds this one after a matrix moved, turned or scaled it.</summary>
    public Rect Transform(in Matrix4x4 matrix)
    {
        Vector2 center = Vector2.Transform(Center, matrix);
        Vector2 reach = Vector2.Abs(Vector2.TransformNormal(new Vector2(Width / 2, 0), matrix))
            + Vector2.Abs(Vector2.TransformNormal(new Vector2(0, Height / 2), matrix));
        return FromCorners(center - reach, center + reach);
    }

    /// <summary>What both have in common; empty when they lie apart.</summary>
    public Rect Intersect(Rect other)
    {
        Vector2 min = Vector2.Max(Min, other.Min);
        return FromCorners(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }

    /// <summary>What another one leaves of it: the parts to the left and right, below and above, which may be empty.</summary>
    public Rect[] Without(Rect other)
    {
        Rect hole = FromCorners(Vector2.Clamp(other.Min, Min, Max), Vector2.Clamp(other.Max, Min, Max));
        return
        [
            FromCorners(Min, new Vector2(hole.Min.X, Max.Y)),
            FromCorners(new Vector2(hole.Max.X, Min.Y), Max),
            FromCorners(new Vector2(hole.Min.X, Min.Y), new Vector2(hole.Max.X, hole.Min.Y)),
            FromCorners(new Vector2(hole.Min.X, hole.Max.Y), new Vector2(hole.Max.X, Max.Y)),
        ];
    }
}
