using System.Numerics;

namespace Velmora.Engine.Drawing.Solids;

/// <summary>One part of a solid, and where it stands in the world.</summary>
public readonly record struct SolidItem
{
    /// <summary>What made the item, for messages and tests.</summary>
    public object? Source { get; init; }

    public required SolidMesh Mesh { get; init; }

    public required int Part { get; init; }

    public required Matrix4x4 Matrix { get; init; }

    public required Material Material { get; init; }
}
