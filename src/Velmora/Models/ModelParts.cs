using System.Numerics;

namespace Velmora.Models;

/// <summary>One bone of a figure.</summary>
public sealed class BoneData
{
    public required string name { get; init; }

    /// <summary>The bone that it hangs from; negative for none.</summary>
    public required int parent { get; init; }

    /// <summary>Its place among the bones that carry the surface; -1 when it carries nothing.</summary>
    public int bufferIdx { get; init; } = -1;

    /// <summary>From where the bone rests back to the figure's origin.</summary>
    public required Vector3 offset { get; init; }

    /// <summary>What moves the bone away from where it rests.</summary>
    public required Transform transform { get; init; }
}

/// <summary>A change of shape or look that can be on to any degree, which an object's place tells. Clips can move that.</summary>
public class Morph
{
    public required SceneObject source { get; init; }

    public string name => source.Name;

    public float value
    {
        get => source.Transform.LocalPosition.X;
        set => source.Transform.LocalPosition = new Vector3(value, 0, 0);
    }
}

/// <summary>Moves vertices.</summary>
public sealed class VertexMorph : Morph
{
    /// <summary>Where its offsets begin in the table of all.</summary>
    public required float offset { get; init; }
}

/// <summary>Stands for several other morphs. Like all but <see cref="VertexMorph"/> it has a weight and changes nothing.</summary>
public sealed class GroupMorph : Morph;

public sealed class BoneMorph : Morph;

public sealed class UVMorph : Morph;

public sealed class MatMorph : Morph;

/// <summary>A chain of bones whose end reaches for a goal.</summary>
public sealed class IK
{
    /// <summary>The goal.</summary>
    public required Transform target { get; init; }

    /// <summary>The end that is pulled there.</summary>
    public required Transform eff { get; init; }

    public required int iterations { get; init; }

    /// <summary>The widest turn of a link in a round, in radians; it grows from round to round.</summary>
    public required float fact { get; init; }

    public required ikLink[] links { get; init; }

    /// <summary>The switch, which clips can move.</summary>
    public required Transform anim { get; init; }

    public bool active => anim.LocalPosition.X < 0.5f;
}

public enum LimitMode
{
    No,

    /// <summary>Bends like a knee, about one axis only.</summary>
    X,
    XYZ,
}

public sealed class ikLink
{
    public required Transform target { get; init; }

    public LimitMode limitMode { get; init; }

    /// <summary>The limits of the angles in radians.</summary>
    public Vector3 limitFrom { get; init; }

    public Vector3 limitTo { get; init; }
}

/// <summary>Lets a bone take over a part of another one's movement.</summary>
public sealed class InheritTransform
{
    public required Transform src { get; init; }

    public required Transform dst { get; init; }

    public bool pos { get; init; }

    public bool rot { get; init; }

    /// <summary>How much of it; it may be more than all, or the opposite.</summary>
    public float k { get; init; }

    public void Apply()
    {
        if (pos)
            dst.LocalPosition = src.LocalPosition * k;

        if (rot)
            dst.LocalRotation = Turn(src.LocalRotation, k);
    }

    private static Quaternion Turn(Quaternion rotation, float part)
    {
        if (rotation.W < 0)
            rotation = -rotation;

        var axis = new Vector3(rotation.X, rotation.Y, rotation.Z);
        float length = axis.Length();
        float angle = 2 * MathF.Atan2(length, rotation.W);
        return length < 1e-6f ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis / length, angle * part);
    }
}
