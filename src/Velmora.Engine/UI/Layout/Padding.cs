namespace Velmora.Engine.UI.Layout;

/// <summary>Room between a layout's edges and its children; negative values let them reach over the edges.</summary>
public readonly record struct Padding(float Left, float Top, float Right, float Bottom)
{
    public Padding(float all)
        : this(all, all, all, all)
    {
    }

    public Padding(float sides, float ends)
        : this(sides, ends, sides, ends)
    {
    }

    /// <summary>What comes before the first child along an axis.</summary>
    internal float Before(int axis) => axis == 0 ? Left : Top;

    internal float Along(int axis) => axis == 0 ? Left + Right : Top + Bottom;
}
