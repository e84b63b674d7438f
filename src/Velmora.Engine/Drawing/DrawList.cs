using System.Numerics;

namespace Velmora.Engine.Drawing;

/// <summary>One thing to draw: triangles, where they are, and how they are coloured.</summary>
public sealed class DrawItem
{
    /// <summary>What made the item, for messages and tests.</summary>
    public object? Source { get; init; }

    public required Mesh Mesh { get; init; }

    /// <summary>From the mesh's own space to the world of its camera, or to view pixels without one.</summary>
    public required Matrix4x4 Matrix { get; init; }

    public Texture? Texture { get; init; }

    public Material? Material { get; init; }

    /// <summary>Multiplies the colours of the mesh and of the material.</summary>
    public Color Color { get; init; } = Color.White;

    /// <summary>What is outside of it is cut away, in view pixels; none cuts nothing.</summary>
    public Rect? Clip { get; init; }
}

/// <summary>All that one frame draws, in order.</summary>
public sealed class DrawList
{
    public List<DrawItem> Items { get; } = [];
}
