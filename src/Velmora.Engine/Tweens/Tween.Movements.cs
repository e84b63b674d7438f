using System.Numerics;
using Velmora.Engine.Objects;
using Velmora.Engine.UI;

namespace Velmora.Engine.Tweens;

public sealed partial class Tween
{
    /// <summary>How often a punch swings during its time.</summary>
    private const float PunchSwings = 3.3f;

    private Swing swing;

    /// <summary>The value that a punch or shake swings about and returns to.</summary>
    private object? origin;

    private enum Swing
    {
        None,
        Scale,
        Rotation,
        Position,
    }

    /// <summary>Moves the object from its present place within its parent to another one.</summary>
    public static Tween Move(
        SceneObject owner, Vector3 to, float seconds, Action? onEnd = null, string? name = null, float delay = 0, Ease? ease = null)
    {
        Vector3 from = owner.Transform.LocalPosition;
        return Value(owner, 0, 1, seconds, part => owner.Transform.LocalPosition = Between(from, to, part), onEnd, name, delay, ease);
    }

    /// <summary>Scales the object from its present size to another one.</summary>
    public static Tween Scale(
        SceneObject owner, Vector3 to, float seconds, Action? onEnd = null, string? name = null, float delay = 0, Ease? ease = null)
    {
        Vector3 from = owner.Transform.LocalScale;
        return Value(owner, 0, 1, seconds, part => owner.Transform.LocalScale = Between(from, to, part), onEnd, name, delay, ease);
    }

    /// <summary>Gives the object another size at once, and scales it back to its present one.</summary>
    public static Tween ScaleFrom(
        SceneObject owner, Vector3 from, float seconds, Action? onEnd = null, string? name = null, float delay = 0, Ease? ease = null)
    {
        Vector3 to = owner.Transform.LocalScale;
        return Value(owner, 0, 1, seconds, part => owner.Transform.LocalScale = Between(from, to, part), onEnd, name, delay, ease);
    }

    /// <summary>Fades the object: its canvas group if it has one, or else its graphic or renderer.</summary>
    public static Tween Alpha(
        SceneObject owner, float to, float seconds, Action? onEnd = null, string? name = null, float delay = 0, Ease? ease = null) =>
        Value(owner, Opacity.Get(owner), to, seconds, alpha => Opacity.Set(owner, alpha), onEnd, name, delay, ease);

    /// <summary>Lets the scale swing by an amount, ever less, and return.</summary>
    public static Tween PunchScale(
        SceneObject owner, Vector3 amount, float seconds, Action? onEnd = null, string? name = null, float delay = 0)
    {
        Transform place = owner.Transform;
        return StartSwing(
            Swing.Scale,
            owner,
            () => place.LocalScale,
            (origin, part) => place.LocalScale = origin + (amount * Punch(part)),
            seconds,
            onEnd,
            name,
            delay);
    }

    /// <summary>Lets the object rock by angles in degrees about its axes, ever less, and return.</summary>
    public static Tween PunchRotation(
        SceneObject owner, Vector3 degrees, float seconds, Action? onEnd = null, string? name = null, float delay = 0)
    {
        Transform place = owner.Transform;
        return StartSwing(
            Swing.Rotation,
            owner,
            () => place.LocalRotation,
            (origin, part) => place.LocalRotation = origin * Transform.FromDegrees(degrees * Punch(part)),
            seconds,
            onEnd,
            name,
            delay);
    }

    /// <summary>Shakes the place of the object by up to an amount along each axis, ever less, and puts it back.</summary>
    public static Tween Shake(
        SceneObject owner, Vector3 amount, float seconds, Action? onEnd = null, string? name = null, float delay = 0)
    {
        Transform place = owner.Transform;
        return StartSwing(
            Swing.Position,
            owner,
            () => place.LocalPosition,
            (origin, part) => place.LocalPosition = origin + (amount * (1 - part) * new Vector3(Random(), Random(), Random())),
            seconds,
            onEnd,
            name,
            delay);

        static float Random() => (System.Random.Shared.NextSingle() * 2) - 1;
    }

    private static Tween StartSwing<T>(
        Swing swing, SceneObject owner, Func<T> read, Action<T, float> write, float seconds, Action? onEnd, string? name, float delay)
        where T : struct
    {
        Tween tween = null!;
        tween = Start(owner, seconds, Step, onEnd, name, delay);
        tween.swing = swing;
        return tween;

        void Step(float part)
        {
            // Nothing has moved yet: where it all begins is read when it does.
            if (part == 0)
                return;

            tween.origin ??= Running.Find(tween.SharesOrigin)?.origin ?? read();
            write((T)tween.origin, part);
        }
    }

    /// <summary>True for another swing of the same sort, in the middle of which this one starts.</summary>
    private bool SharesOrigin(Tween other) =>
        other != this && other.owner == owner && other.swing == swing && other.origin is not null && !other.IsDone;

    private static float Punch(float part) => part >= 1 ? 0 : MathF.Pow(2, -10 * part) * MathF.Sin(part * PunchSwings * MathF.Tau);

    /// <summary>Like a mix of both, but exact at the ends, and free to go beyond them.</summary>
    private static Vector3 Between(Vector3 from, Vector3 to, float part) => part == 1 ? to : from + ((to - from) * part);
}
