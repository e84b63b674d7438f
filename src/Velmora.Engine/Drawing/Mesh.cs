using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>One corner of a triangle.</summary>
public record struct Vertex(Vector3 Position, Vector2 Uv, Color Color);

/// <summary>Triangles in the own space of whoever draws them; filled once and kept until something changes.</summary>
public sealed class Mesh
{
    public List<Vertex> Vertices { get; } = [];

    public List<int> Indices { get; } = [];

    public void Clear()
    {
        Vertices.Clear();
        Indices.Clear();
    }

    public void AddQuad(Rect area, Rect uv, Color color) => AddQuad(area, Matrix3x2.Identity, uv, color);

    /// <summary>Adds a rectangle that a matrix moves, turns or scales.</summary>
    public void AddQuad(Rect area, in Matrix3x2 matrix, Rect uv, Color color)
    {
        int first = Vertices.Count;
        Add(area.Min, uv.Min, matrix, color);
        Add(new Vector2(area.Min.X, area.Max.Y), new Vector2(uv.Min.X, uv.Max.Y), matrix, color);
        Add(area.Max, uv.Max, matrix, color);
        Add(new Vector2(area.Max.X, area.Min.Y), new Vector2(uv.Max.X, uv.Min.Y), matrix, color);

        ReadOnlySpan<int> triangles = [first, first + 1, first + 2, first, first + 2, first + 3];
        Indices.AddRange(triangles);
    }

    private void Add(Vector2 position, Vector2 uv, in Matrix3x2 matrix, Color color) =>
        Vertices.Add(new Vertex(new Vector3(Vector2.Transform(position, matrix), 0), uv, color));
}
