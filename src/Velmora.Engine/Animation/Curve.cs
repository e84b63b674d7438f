using Velmora.Engine.Tweens;

namespace Velmora.Engine.Animation;

/// <summary>
/// A value at a time in seconds. The way to it follows a named curve, or without one the slopes at its ends,
/// which are given in value per second.
/// </summary>
public readonly record struct CurveKey(float Time, float Value, float InSlope = 0, float OutSlope = 0, Ease? Ease = null);

/// <summary>A value over time, given by keys.</summary>
public sealed class Curve
{
    private readonly List<CurveKey> keys = [];

    public Curve(params IEnumerable<CurveKey> keys)
    {
        foreach (CurveKey key in keys)
            Add(key);
    }

    /// <summary>The keys in the order of their times.</summary>
    public IReadOnlyList<CurveKey> Keys => keys;

    public float Length => keys.Count > 0 ? keys[^1].Time : 0;

    public void Add(CurveKey key) => keys.Insert(CountUpTo(key.Time), key);

    /// <summary>The value at a time; before the first and after the last key it stays as it is there.</summary>
    public float At(float time)
    {
        if (keys.Count == 0)
            return 0;

        (CurveKey from, CurveKey to, float part) = Around(time);
        if (part == 0)
            return from.Value;

        return to.Ease is not null
            ? from.Value + ((to.Value - from.Value) * to.Ease.At(part))
            : Follow(from, to, to.Time - from.Time, part);
    }

    /// <summary>The keys before and after a time, and how far it is from one to the other; at the ends both are the same.</summary>
    internal (CurveKey From, CurveKey To, float Part) Around(float time)
    {
        int next = CountUpTo(time);
        CurveKey from = keys[Math.Max(0, next - 1)];
        CurveKey to = keys[Math.Min(next, keys.Count - 1)];
        return from.Time < to.Time && next > 0 ? (from, to, (time - from.Time) / (to.Time - from.Time)) : (to, to, 0);
    }

    /// <summary>The smooth way between two values that leaves and arrives with the slopes of the keys; endless ones mean a jump.</summary>
    private static float Follow(CurveKey from, CurveKey to, float seconds, float part)
    {
        if (!float.IsFinite(from.OutSlope) || !float.IsFinite(to.InSlope))
            return from.Value;

        float square = part * part;
        float cube = square * part;
        float rise = (3 * square) - (2 * cube);
        return from.Value + ((to.Value - from.Value) * rise)
            + (from.OutSlope * seconds * (cube - (2 * square) + part))
            + (to.InSlope * seconds * (cube - square));
    }

    private int CountUpTo(float time)
    {
        int low = 0;
        int high = keys.Count;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (keys[middle].Time <= time)
                low = middle + 1;
            else
                high = middle;
        }

        return low;
    }
}
