using System.Numerics;

namespace Velmora.Engine.Drawing.Solids;

/// <summary>
/// Numbers for a shader, in groups of four with full precision. A shader declares a table as <c>sampler2D</c> and reads each group
/// with <c>texelFetch</c>, row by row.
/// </summary>
public sealed class ValueTable
{
    /// <summary>Every graphics card takes a side of that length.</summary>
    public const int UsualWidth = 512;

    public ValueTable(Vector4[] values, int width = UsualWidth)
    {
        Width = width;
        Height = Math.Max(1, (values.Length + width - 1) / width);
        Values = values;
    }

    public int Width { get; }

    public int Height { get; }

    /// <summary>What the table holds; what is missing in the last row counts as 0.</summary>
    public Vector4[] Values { get; }

    /// <summary>Changes with the values.</summary>
    internal long Revision { get; private set; } = Drawing.Revision.Next();

    /// <summary>Writes one group. One that stays as it is gives no reason to draw anew.</summary>
    public void Set(int index, Vector4 value)
    {
        if (Values[index] == value)
            return;

        Values[index] = value;
        Revision = Drawing.Revision.Next();
    }
}
