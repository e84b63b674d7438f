using System.Numerics;
using Velmora.Stage.Layers;

namespace Velmora.Stage.Animations;

/// <summary>Brings a place to another one, straight and evenly. Halving its size takes as long as doubling it.</summary>
internal sealed class TimedMove(Location place, Vector2 position, float scale, int duration) : StageAnimation
{
    /// <summary>The way to nothing would be endless.</summary>
    private const float SmallestScale = 0.001f;

    private readonly Vector2 positionFrom = place.Position;
    private readonly float scaleFrom = Math.Max(place.Scale, SmallestScale);
    private int time;

    public override bool Step(int milliseconds)
    {
        time += milliseconds;
        if (time > duration)
        {
            place.Position = position;
            place.Scale = scale;
            return false;
        }

        float part = (float)time / duration;
        place.Position = Vector2.Lerp(positionFrom, position, part);
        place.Scale = scaleFrom * MathF.Pow(Math.Max(scale, SmallestScale) / scaleFrom, part);
        return true;
    }

    public override void Shift(Vector2 way, float growth) => (position, scale) = (position + way, scale * growth);
}
