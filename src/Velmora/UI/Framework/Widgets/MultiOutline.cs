using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.UI.Framework.Widgets;

/// <summary>Draws copies of a graphic around and below it, in one colour: many make an outline, one a shadow.</summary>
public sealed class MultiOutline : MeshEffect
{
    public int Amount { get; set; }

    public Color Color { get; set; }

    /// <summary>How far the copies are away.</summary>
    public float Offset { get; set; }

    protected override void ChangeMesh(Mesh mesh)
    {
        Vertex[] vertices = [.. mesh.Vertices];
        int[] triangles = [.. mesh.Indices];
        mesh.Clear();
        for (int copy = 0; copy < Amount; copy++)
        {
            (float y, float x) = MathF.SinCos(MathF.Tau / Amount * copy);
            Vector3 way = new(x * Offset, y * Offset, 0);
            Add(vertices.Select(vertex => vertex with { Position = vertex.Position + way, Color = Color }));
        }

        Add(vertices);

        void Add(IEnumerable<Vertex> corners)
        {
            int first = mesh.Vertices.Count;
            mesh.Vertices.AddRange(corners);
            mesh.Indices.AddRange(triangles.Select(corner => first + corner));
        }
    }
}
