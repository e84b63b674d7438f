using System.Numerics;

namespace Velmora.Stage.Armatures;

/// <summary>One property of a bone or slot over the time of an animation, in seconds. Each property has up to four numbers.</summary>
internal sealed class Timeline(Timeline.Key[] keys)
{
    public Vector4 At(float time)
    {
        int next = 1;
        while (next < keys.Length && keys[next].Time <= time)
            next++;

        Key from = keys[next - 1];
        if (next == keys.Length || from.Easing is not { } easing)
            return from.Value;

        float part = (time - from.Time) / (keys[next].Time - from.Time);
        return Vector4.Lerp(from.Value, keys[next].Value, Ease(Math.Max(0, part), easing));
    }

    /// <summary>Below 0 a change begins slowly, up to 1 it ends slowly, beyond it does both.</summary>
    private static float Ease(float part, float easing) => easing switch
    {
        0 => part,
        < 0 => float.Lerp(part, part * part, -easing),
        <= 1 => float.Lerp(part, 1 - ((1 - part) * (1 - part)), easing),
        _ => float.Lerp(part, (1 - MathF.Cos(part * MathF.PI)) / 2, easing - 1),
    };

    /// <summary>A value, and how it passes into the next one; without an easing it stays until then.</summary>
    public readonly record struct Key(float Time, Vector4 Value, float? Easing);
}
