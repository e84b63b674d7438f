using System.Numerics;
using Velmora.Engine.Objects;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Animation;

/// <summary>A clip on the objects that it moves, which are looked up once.</summary>
internal sealed class ClipPlayer
{
    private readonly SceneObject root;
    private readonly AnimationClip clip;
    private readonly List<Target> targets = [];

    public ClipPlayer(SceneObject root, AnimationClip clip)
    {
        this.root = root;
        this.clip = clip;
        foreach (ClipCurve curve in clip.Curves)
            Add(curve);
    }

    /// <summary>Puts everything where it is at a time of the clip.</summary>
    public void Show(float time)
    {
        foreach (Target target in targets)
        {
            if (!target.Node.IsDestroyed)
                target.Show(time);
        }
    }

    /// <summary>Raises the events between two times, backwards too; those at the first time belong to the step before.</summary>
    public void RaiseEvents(float from, float to, bool includesStart)
    {
        bool isForward = from <= to;
        for (int i = 0; i < clip.Events.Count; i++)
        {
            ClipEvent next = clip.Events[isForward ? i : clip.Events.Count - 1 - i];
            bool isPassed = isForward ? next.Time > from && next.Time <= to : next.Time < from && next.Time >= to;
            if (isPassed || (includesStart && next.Time == from))
                Raise(next);
        }
    }

    private void Raise(ClipEvent passed)
    {
        if (!root.SendMessage(passed.Method, passed.Text))
            Log.Error($"No component of '{root.Name}' has the method '{passed.Method}' that its animation '{clip.Name}' calls.");
    }

    private void Add(ClipCurve curve)
    {
        SceneObject? node = curve.Path.Length == 0 ? root : root.FindPath(curve.Path);
        if (node is null || AnimatedProperty.Find(curve.Property) is not var (property, index))
        {
            Log.Warning($"'{root.Name}' has no '{curve.Path}' with a '{curve.Property}' that its animation '{clip.Name}' could move.");
            return;
        }

        Target? target = targets.Find(target => target.Node == node && target.Property == property);
        if (target is null)
            targets.Add(target = new Target(node, property));

        target.Curves[index] = curve.Curve;
    }

    /// <summary>A property of an object with the curves of its numbers.</summary>
    private sealed record Target(SceneObject Node, AnimatedProperty Property)
    {
        public Curve?[] Curves { get; } = new Curve?[4];

        public void Show(float time)
        {
            if (Property == AnimatedProperty.Angles && FindRotation(time) is { } rotation)
            {
                Node.Transform.LocalRotation = rotation;
                return;
            }

            Vector4 value = Property.Read(Node);
            for (int i = 0; i < Curves.Length; i++)
            {
                if (Curves[i] is { } curve)
                    value[i] = curve.At(time);
            }

            Property.Write(Node, value);
        }

        /// <summary>
        /// Three angles whose keys belong together are rotations, and those turn into each other on the short way: angle by angle,
        /// the way from 350 to 10 degrees would lead once around. None when the angles move on their own.
        /// </summary>
        private Quaternion? FindRotation(float time)
        {
            if (Curves is not [{ Keys.Count: > 0 } x, { Keys.Count: > 0 } y, { Keys.Count: > 0 } z, _])
                return null;

            (CurveKey fromX, CurveKey toX, float part) = x.Around(time);
            (CurveKey fromY, CurveKey toY, _) = y.Around(time);
            (CurveKey fromZ, CurveKey toZ, _) = z.Around(time);
            bool belongTogether = fromX.Time == fromY.Time && fromX.Time == fromZ.Time && toX.Time == toY.Time && toX.Time == toZ.Time;
            if (!belongTogether || toX.Ease is not null || toY.Ease is not null || toZ.Ease is not null)
                return null;

            return Quaternion.Slerp(
                Transform.FromDegrees(new Vector3(fromX.Value, fromY.Value, fromZ.Value)),
                Transform.FromDegrees(new Vector3(toX.Value, toY.Value, toZ.Value)),
                part);
        }
    }
}
