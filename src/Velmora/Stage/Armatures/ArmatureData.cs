using System.Numerics;

namespace Velmora.Stage.Armatures;

/// <summary>
/// What a figure is made of: bones, slots on them that show pictures, and animations. Lengths are pixels of its pictures, y goes
/// up, angles are radians, times seconds.
/// </summary>
internal sealed record ArmatureData
{
    /// <summary>Parents come before their children.</summary>
    public required IReadOnlyList<Bone> Bones { get; init; }

    /// <summary>The last one is in front.</summary>
    public required IReadOnlyList<Slot> Slots { get; init; }

    public required IReadOnlyDictionary<string, Animation> Animations { get; init; }

    /// <summary>What an animation can change. Each property has up to four numbers.</summary>
    public enum PropertyKind
    {
        BonePosition,
        BoneAngles,
        BoneScale,
        SlotColor,
        SlotDisplay,
    }

    /// <summary>A place within that of another bone, or of the figure when the parent is -1.</summary>
    public sealed record Bone(int Parent, Place Rest);

    /// <summary>Shows one of its displays; -1 is none.</summary>
    public sealed record Slot(string Name, int Bone, int DisplayIndex, Vector4 Color, List<Display> Displays);

    /// <summary>A picture of the atlas, the point of it that is placed, and where that lies on the bone.</summary>
    public sealed record Display(string Name, string Picture, Vector2 Pivot, Place Place);

    public sealed record Animation(float Duration, float FadeTime, IReadOnlyDictionary<Property, Timeline> Timelines);

    public readonly record struct Property(PropertyKind Kind, int Index);

    /// <summary>A position, the angles of the x axis and of the y axis beyond it, and a scale.</summary>
    public readonly record struct Place(Vector2 Position, Vector2 Angles, Vector2 Scale)
    {
        public Matrix3x2 ToMatrix()
        {
            (float sinX, float cosX) = MathF.SinCos(Angles.X);
            (float sinY, float cosY) = MathF.SinCos(Angles.X + Angles.Y);
            return new Matrix3x2(cosX * Scale.X, sinX * Scale.X, -sinY * Scale.Y, cosY * Scale.Y, Position.X, Position.Y);
        }
    }
}
