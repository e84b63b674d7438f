using System.Numerics;

namespace Velmora.Engine.Sound;

/// <summary>Turns the whole mix down where it would be too loud, and slowly up again, so that it never distorts.</summary>
internal sealed class Limiter(int sampleRate)
{
    private const float RecoverySeconds = 0.2f;

    private readonly float recovery = 1 - MathF.Exp(-1 / (RecoverySeconds * sampleRate));
    private float gain = 1;

    public void Apply(Span<Vector2> mix)
    {
        foreach (ref Vector2 frame in mix)
        {
            float peak = Math.Max(MathF.Abs(frame.X), MathF.Abs(frame.Y));
            gain += (1 - gain) * recovery;
            if (peak * gain > 1)
                gain = 1 / peak;

            frame = Vector2.Clamp(frame * gain, -Vector2.One, Vector2.One);
        }
    }
}
