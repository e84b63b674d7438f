using System.Numerics;

namespace Velmora.Engine.Drawing.Solids;

/// <summary>
/// A corner of a solid's triangle. What colour, tangent and second uv mean is the shader's matter; all are full numbers there.
/// </summary>
public record struct SolidVertex(Vector3 Position, Vector3 Normal, Vector2 Uv, Vector4 Color, Vector4 Tangent, Vector2 Uv2);

/// <summary>
/// The surface of a solid, in triangles that turn clockwise when seen from outside, and in parts that have a material each.
/// It is filled once; the graphics card takes it as it is when it is first drawn.
/// </summary>
public sealed class SolidMesh
{
    public required SolidVertex[] Vertices { get; init; }

    /// <summary>The corners of each part, three for a triangle.</summary>
    public required IReadOnlyList<int[]> Parts { get; init; }

    /// <summary>Tells one mesh from another where frames are compared.</summary>
    internal long Revision { get; } = Drawing.Revision.Next();
}
