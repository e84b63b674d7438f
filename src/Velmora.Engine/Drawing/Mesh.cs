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

    public void AddQuad(Rect area, Rect uv, Color color)
    {
        int first = Vertices.Count;
        Vertices.Add(new Vertex(new Vector3(area.Min, 0), uv.Min, color));
        Vertices.Add(new Vertex(new Vector3(area.Min.X, area.Max.Y, 0), new Vector2(uv.Min.X, uv.Max.Y), color));
        Vertices.Add(new Vertex(new Vector3(area.Max, 0), uv.Max, color));
        Vertices.Add(new Vertex(new Vector3(area.Max.X, area.Min.Y, 0), new Vector2(uv.Max.X, uv.Min.Y), color));

        ReadOnlySpan<int> triangles = [first, first + 1, first + 2, first, first + 2, first + 3];
        Indices.AddRange(triangles);
    }
}
