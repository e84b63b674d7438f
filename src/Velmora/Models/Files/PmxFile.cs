using System.Numerics;
using System.Runtime.CompilerServices;

namespace Velmora.Models.Files;

/// <summary>What the game takes from a model file.</summary>
internal sealed class PmxFile
{
    public required string Name { get; init; }

    public required PmxVertex[] Vertices { get; init; }

    /// <summary>The corners of all triangles; each material owns the next run of them.</summary>
    public required int[] Faces { get; init; }

    /// <summary>Relative to the model's folder; empty for none.</summary>
    public required string[] Textures { get; init; }

    public required PmxMaterial[] Materials { get; init; }

    public required PmxBone[] Bones { get; init; }

    public required PmxMorph[] Morphs { get; init; }
}

/// <summary>A vertex with up to four bones that carry it; a slot that is not used has bone 0 and weight 0.</summary>
internal struct PmxVertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Vector2 Uv;
    public BoneSlots Bones;
    public Vector4 Weights;
    public float EdgeScale;
}

[InlineArray(4)]
internal struct BoneSlots
{
    private int first;
}

internal sealed record PmxMaterial
{
    public required string Name { get; init; }

    public Vector4 Diffuse { get; init; }

    /// <summary>The colour, and the power in the last number.</summary>
    public Vector4 Specular { get; init; }

    public Vector3 Ambient { get; init; }

    public bool ShowsBothSides { get; init; }

    public int Texture { get; init; }

    public int SphereTexture { get; init; }

    public int SphereMode { get; init; }

    /// <summary>True when <see cref="Toon"/> counts the pictures that all models share, not the model's own.</summary>
    public bool HasSharedToon { get; init; }

    public int Toon { get; init; }

    public int FaceVertexCount { get; init; }
}

internal sealed record PmxBone
{
    public required string Name { get; init; }

    public Vector3 Position { get; init; }

    public int Parent { get; init; }

    public InheritRecord? Inherit { get; init; }

    public IkRecord? Ik { get; init; }
}

/// <summary>A bone that copies a part of another one's movement.</summary>
internal sealed record InheritRecord(int Parent, int Bone, float Weight, bool Translate, bool Rotate);

/// <summary>A bone that others reach for.</summary>
internal sealed record IkRecord(int Bone, int Target, int LoopCount, float LimitAngle, IkLinkRecord[] Links);

internal sealed record IkLinkRecord(int Bone, bool HasLimit, Vector3 LimitMin, Vector3 LimitMax);

internal enum MorphKind
{
    Group,
    Vertex,
    Bone,
    UV0,
    UV1,
    UV2,
    UV3,
    UV4,
    Material,
}

/// <summary>A morph; only those of vertices have anything to move.</summary>
internal sealed record PmxMorph(string Name, MorphKind Kind, int[] Vertices, Vector3[] Offsets);
