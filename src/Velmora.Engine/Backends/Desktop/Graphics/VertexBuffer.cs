/*
 * Keeps one growing vertex buffer that Fill overwrites from its start, so Draw shows ranges of the
 * latest fill only. Grow makes the buffer when the first vertices arrive, which means Fill must
 * come before Draw.
 */
using Raylib_cs;

namespace Velmora.Engine.Backends.Desktop.Graphics;

/// <summary>The triangles of one frame on the graphics card.</summary>
internal sealed unsafe class VertexBuffer
{
    private readonly uint array = Rlgl.LoadVertexArray();
    private uint buffer;
    private int capacity;

    public void Fill(ReadOnlySpan<ScreenVertex> vertices)
    {
        // Doubling spares frequent reallocation: 300 vertices make room for 600, and the next
        // growth comes at 601.
        if (vertices.Length > capacity)
            Grow(vertices.Length * 2);

        fixed (ScreenVertex* start = vertices)
            Rlgl.UpdateVertexBuffer(buffer, start, vertices.Length * sizeof(ScreenVertex), 0);
    }

    public void Draw(int first, int count)
    {
        Rlgl.EnableVertexArray(array);
        Rlgl.DrawVertexArray(first, count);
    }

    private void Grow(int newCapacity)
    {
        if (buffer != 0)
            Rlgl.UnloadVertexBuffer(buffer);

        capacity = newCapacity;
        Rlgl.EnableVertexArray(array);
        buffer = Rlgl.LoadVertexBuffer(null, capacity * sizeof(ScreenVertex), true);

        int size = sizeof(ScreenVertex);
        // Attributes remember the buffer bound when they are set, so a new buffer needs them
        // again. Colour-like bytes at offset 16 are normalized: 255 arrives as 1.
        Rlgl.SetVertexAttribute(0, 2, Rlgl.FLOAT, false, size, 0);
        Rlgl.SetVertexAttribute(1, 2, Rlgl.FLOAT, false, size, 2 * sizeof(float));
        Rlgl.SetVertexAttribute(2, 4, Rlgl.UNSIGNED_BYTE, true, size, 4 * sizeof(float));
        for (uint i = 0; i < 3; i++)
            Rlgl.EnableVertexAttribute(i);
    }
}
