/*
 * Flattens an indexed mesh into one vertex buffer, where each part is a run of consecutive
 * corners. The constructor copies everything to the graphics card, so later changes to the mesh do
 * not show here. Draw then needs only a part's first corner and its count, and Dispose gives up
 * both card objects.
 */
using System.Runtime.InteropServices;
using Raylib_cs;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.Engine.Backends.Desktop.Graphics.Solids;

/// <summary>The triangles of a solid on the graphics card, corner by corner, so that each part is drawn in one go.</summary>
internal sealed unsafe class MeshBuffer : IDisposable
{
    /// <summary>How many numbers each value of a vertex has.</summary>
    private static readonly int[] Lengths = [3, 3, 2, 4, 4, 2];

    private readonly (int First, int Count)[] parts;
    private readonly uint array;
    private readonly uint buffer;

    public MeshBuffer(SolidMesh mesh)
    {
        parts = new (int, int)[mesh.Parts.Count];
        List<SolidVertex> corners = [];
        for (int i = 0; i < parts.Length; i++)
        {
            // Parts of 6 and 3 indices become (0, 6) and (6, 3); a vertex used by several
            // triangles is copied for each.
            parts[i] = (corners.Count, mesh.Parts[i].Length);
            foreach (int vertex in mesh.Parts[i])
                corners.Add(mesh.Vertices[vertex]);
        }

        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        fixed (SolidVertex* start = CollectionsMarshal.AsSpan(corners))
            buffer = Rlgl.LoadVertexBuffer(start, corners.Count * sizeof(SolidVertex), false);

        // Offsets add up in bytes: 0, 12, 24, 32, 48, 64, and 72 at the end. SolidVertex must keep
        // its fields in this order and without gaps.
        int offset = 0;
        for (uint i = 0; i < Lengths.Length; i++)
        {
            Rlgl.SetVertexAttribute(i, Lengths[i], Rlgl.FLOAT, false, sizeof(SolidVertex), offset);
            Rlgl.EnableVertexAttribute(i);
            offset += Lengths[i] * sizeof(float);
        }
    }

    public void Draw(int part)
    {
        Rlgl.EnableVertexArray(array);
        Rlgl.DrawVertexArray(parts[part].First, parts[part].Count);
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(buffer);
    }
}
