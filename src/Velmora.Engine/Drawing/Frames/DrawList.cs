using System.Numerics;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.Engine.Drawing.Frames;

/// <summary>One thing to draw: triangles, where they are, and how they are coloured.</summary>
public readonly record struct DrawItem()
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

    /// <summary>True when triangles that lie over each other must not show through while the whole item is translucent.</summary>
    public bool FadesAsOne { get; init; }

    /// <summary>What is outside of it is cut away, in view pixels; none cuts nothing.</summary>
    public Rect? Clip { get; init; }

    /// <summary>A shape through which the item is seen.</summary>
    public DrawMask? Mask { get; init; }
}

/// <summary>
/// A shape that other items are seen through, as far as it is opaque. It is drawn like any item, in the same world as they,
/// and may itself be seen through another one.
/// </summary>
public sealed class DrawMask
{
    public DrawItem Shape { get; set; }
}

/// <summary>What one camera draws, or one canvas without a camera: a run of items.</summary>
public readonly record struct DrawPass
{
    /// <summary>None for what lies on the view itself.</summary>
    public Camera? Camera { get; init; }

    /// <summary>True for a second drawing of the scene alone, from which the window is filled beside the view.</summary>
    public bool FillsWindow { get; init; }

    /// <summary>From the pass's world to pixels of its picture, counted from the bottom-left.</summary>
    public required Matrix4x4 ToView { get; init; }

    public int FirstItem { get; init; }

    public int ItemCount { get; init; }

    /// <summary>What a camera with a field of view shows instead: a run of solids.</summary>
    public int FirstSolid { get; init; }

    public int SolidCount { get; init; }

    /// <summary>How the drawn picture is treated before it is shown: a run of steps.</summary>
    public int FirstStep { get; init; }

    public int StepCount { get; init; }
}

/// <summary>
/// One treatment of a whole picture: it is drawn anew through a material, perhaps at a part of its size.
/// </summary>
public readonly record struct ScreenStep(Material Material, float Scale = 1);

/// <summary>All that one frame draws, in order.</summary>
public sealed class DrawList
{
    public List<DrawItem> Items { get; } = [];

    public List<SolidItem> Solids { get; } = [];

    public List<DrawPass> Passes { get; } = [];

    public List<ScreenStep> Steps { get; } = [];

    /// <summary>From the world that is being drawn to pixels of its picture, for what follows the size at which it shows.</summary>
    public Matrix4x4 ToView { get; internal set; } = Matrix4x4.Identity;

    internal void Clear()
    {
        Items.Clear();
        Solids.Clear();
        Passes.Clear();
        Steps.Clear();
    }
}
