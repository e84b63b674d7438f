using System.Numerics;

namespace Velmora.Models;

// Lets chains of bones reach for a goal: each link in turn swings the chain's end towards it, a little further in every round.
public sealed partial class MMDModel
{
    private const float Arrived = 1e-7f;

    private void SolveIK()
    {
        foreach (IK chain in IkChains)
        {
            if (chain.active)
                Solve(chain);
        }
    }

    private static void Solve(IK chain)
    {
        Vector3 goal = chain.target.Position;
        for (int round = 1; round <= chain.iterations; round++)
        {
            float widest = chain.fact * round * 4;
            foreach (ikLink link in chain.links)
            {
                if (!Swing(link, chain.eff, goal, widest))
                    return;
            }
        }
    }

    /// <summary>Turns one link; false when the end of the chain already points to the goal.</summary>
    private static bool Swing(ikLink link, Transform end, Vector3 goal, float widest)
    {
        Vector3 pivot = link.target.Position;
        Vector3 toGoal = SafeNormalize(goal - pivot);
        Vector3 toEnd = SafeNormalize(end.Position - pivot);
        if ((toEnd - toGoal).LengthSquared() < Arrived)
            return false;

        float angle = Math.Min(MathF.Acos(Math.Clamp(Vector3.Dot(toEnd, toGoal), -1, 1)), widest);
        Vector3 axis = SafeNormalize(Vector3.Transform(Vector3.Cross(toEnd, toGoal), Quaternion.Inverse(link.target.Rotation)));
        if (link.limitMode is LimitMode.X)
        {
            Quaternion turned = link.target.LocalRotation * RotationX(axis.X < 0 ? -angle : angle);
            float bend = MathF.Atan2(
                (turned.W * turned.X) + (turned.Y * turned.Z),
                0.5f - (turned.X * turned.X) - (turned.Z * turned.Z));
            link.target.LocalRotation = RotationX(LimitAngle(bend, link.limitFrom.X, link.limitTo.X));
        }
        else
        {
            // What a frame leaves of the turn is where the next one goes on, so errors would add up.
            link.target.LocalRotation = Quaternion.Normalize(link.target.LocalRotation * Quaternion.CreateFromAxisAngle(axis, angle));
        }

        return true;
    }

    private static Vector3 SafeNormalize(Vector3 vector)
    {
        float length = vector.Length();
        return length < 1e-6f ? Vector3.UnitX : vector / length;
    }

    private static Quaternion RotationX(float angle) => new(MathF.Sin(angle / 2), 0, 0, MathF.Cos(angle / 2));

    /// <summary>An angle beyond a limit springs back from it by as much.</summary>
    private static float LimitAngle(float angle, float from, float to)
    {
        if (angle < from)
        {
            angle = (2 * from) - angle;
            if (angle > to)
                angle = from;
        }

        if (angle <= to)
            return angle;

        float back = (2 * to) - angle;
        return back < from ? to : back;
    }
}
