using System.Numerics;
using Velmora.Engine.Animation;

namespace Velmora.Models.Motions;

// Turns the frames of a bone into curves. What bends the way between two frames is laid down in further keys.
public static partial class VmdLoader
{
    private const int SamplesBetweenFrames = 7;

    /// <summary>A pose stands still for a moment, so that it can be played.</summary>
    private const float Moment = 0.000016666667f;

    private static VmdMotion.BoneCurves FramesToBoneCurves(IEnumerable<BoneFrame> unsorted)
    {
        BoneFrame[] frames = [.. InOrder(unsorted, frame => frame.frameNumber)];
        List<(float Time, Quaternion Value)> turns =
            Sample(frames, BoneFrame.RotationChannel, frame => frame.Rotation, Quaternion.Slerp);
        List<(float Time, Vector3 Value)> angles = [.. turns.Select(turn => (turn.Time, Transform.ToDegrees(turn.Value)))];
        return new VmdMotion.BoneCurves(Way(0), Way(1), Way(2), Angle(0), Angle(1), Angle(2));

        Curve Way(int channel) =>
            MakeCurve(Sample(frames, channel, frame => frame.Position[channel], float.Lerp), (from, to) => to - from);

        Curve Angle(int axis) => MakeCurve([.. angles.Select(angle => (angle.Time, angle.Value[axis]))], ShortWay);
    }

    /// <summary>Of two keys for one moment the later in the file counts.</summary>
    private static IEnumerable<T> InOrder<T>(IEnumerable<T> frames, Func<T, uint> number) =>
        frames.GroupBy(number).OrderBy(group => group.Key).Select(group => group.Last());

    /// <summary>The values of one channel: at each frame, and between two frames when the way to the later one is bent.</summary>
    private static List<(float Time, T Value)> Sample<T>(
        BoneFrame[] frames, int channel, Func<BoneFrame, T> read, Func<T, T, float, T> between)
    {
        List<(float, T)> samples = [];
        for (int i = 0; i < frames.Length; i++)
        {
            BoneFrame frame = frames[i];
            samples.Add((frame.time, read(frame)));
            if (i + 1 == frames.Length || frames[i + 1].IsLinear(channel))
                continue;

            BoneFrame next = frames[i + 1];
            for (int k = 1; k <= SamplesBetweenFrames; k++)
            {
                Vector2 point = EvaluateBezier(next.ControlPoint(channel, 0), next.ControlPoint(channel, 1), k / (SamplesBetweenFrames + 1f));
                point = Vector2.Clamp(point, Vector2.Zero, Vector2.One);
                samples.Add((float.Lerp(frame.time, next.time, point.X), between(read(frame), read(next), point.Y)));
            }
        }

        return samples;
    }

    /// <summary>A point of the bent way from (0, 0) to (1, 1).</summary>
    private static Vector2 EvaluateBezier(Vector2 c1, Vector2 c2, float t)
    {
        float left = 1 - t;
        return (3 * left * left * t * c1) + (3 * left * t * t * c2) + new Vector2(t * t * t);
    }

    /// <summary>A curve that goes straight from key to key.</summary>
    private static Curve MakeCurve(List<(float Time, float Value)> samples, Func<float, float, float> change)
    {
        if (samples is [var only])
            samples = [only, (only.Time + Moment, only.Value)];

        var curve = new Curve();
        float slope = 0;
        for (int i = 0; i < samples.Count; i++)
        {
            (float time, float value) = samples[i];
            float next = i + 1 < samples.Count ? change(value, samples[i + 1].Value) / (samples[i + 1].Time - time) : 0;
            curve.Add(new CurveKey(time, value, slope, next));
            slope = next;
        }

        return curve;
    }

    /// <summary>From one angle to another by less than half a turn.</summary>
    private static float ShortWay(float from, float to)
    {
        float change = (to - from) % 360;
        return change switch
        {
            >= 180 => change - 360,
            < -180 => change + 360,
            _ => change,
        };
    }
}
