using System.Numerics;

namespace Velmora.Stage.Animations;

/// <summary>Something that goes on with a node of the stage, on a clock of whole milliseconds.</summary>
internal abstract class StageAnimation
{
    /// <summary>False for what goes on until something ends it.</summary>
    public virtual bool HasEnd => true;

    /// <summary>Moves on; false when that was the last step.</summary>
    public abstract bool Step(int milliseconds);

    /// <summary>What it leads to, or goes on from, lies elsewhere now and has grown by a factor.</summary>
    public virtual void Shift(Vector2 way, float growth)
    {
    }

    /// <summary>Is over, or gives way to something else.</summary>
    public virtual void Leave()
    {
    }
}
