using System.Numerics;
using Raylib_cs;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.Engine.Backends.Desktop.Graphics.Solids;

/// <summary>A table of numbers on the graphics card.</summary>
internal sealed unsafe class TableTexture(ValueTable table) : IDisposable
{
    private const PixelFormat Format = PixelFormat.UncompressedR32G32B32A32;

    private readonly uint id = Rlgl.LoadTexture(null, table.Width, table.Height, Format, 1);
    private long revision;

    /// <summary>Brings the card up to date; the answer is its name for the table.</summary>
    public uint Update(ValueTable current)
    {
        if (revision == current.Revision)
            return id;

        revision = current.Revision;
        (int rows, int rest) = Math.DivRem(current.Values.Length, current.Width);
        fixed (Vector4* values = current.Values)
        {
            if (rows > 0)
                Rlgl.UpdateTexture(id, 0, 0, current.Width, rows, Format, values);

            if (rest > 0)
                Rlgl.UpdateTexture(id, 0, rows, rest, 1, Format, values + (rows * current.Width));
        }

        return id;
    }

    public void Dispose() => Rlgl.UnloadTexture(id);
}
