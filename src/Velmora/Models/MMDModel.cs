using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.Models;

/// <summary>
/// A figure in three dimensions. Whatever moves its bones, morph weights and switches does so through the objects below it; once
/// they have their places for the frame, the figure hands them to its shader, which bends the surface.
/// </summary>
public sealed partial class MMDModel : Component
{
    private const int MostActiveMorphs = 16;
    private const float SmallestWeight = 0.001f;

    private readonly ValueTable activeMorphs = new(new Vector4[MostActiveMorphs], MostActiveMorphs);
    private ValueTable? bonePositions;
    private ValueTable? boneRotations;

    public Vector3 pos
    {
        get => Transform.LocalPosition;
        set => Transform.LocalPosition = value;
    }

    public Quaternion rot
    {
        get => Transform.LocalRotation;
        set => Transform.LocalRotation = value;
    }

    public required BoneData[] Bones { get; init; }

    public required Morph[] Morphs { get; init; }

    public required IK[] IkChains { get; init; }

    public required InheritTransform[] InheritTransforms { get; init; }

    public required Material[] Materials { get; init; }

    /// <summary>The offsets of all vertex morphs.</summary>
    public required ValueTable MorphOffsets { get; init; }

    /// <summary>How many bones carry the surface.</summary>
    public required int SkinBoneCount { get; init; }

    /// <summary>Sets the weight of the first morph of a name; false when there is none.</summary>
    public bool SetMorph(string? name, float value)
    {
        if (string.IsNullOrEmpty(name) || Array.Find(Morphs, morph => morph.name == name) is not { } morph)
            return false;

        morph.value = value;
        return true;
    }

    protected override void OnWake()
    {
        bonePositions = new ValueTable(new Vector4[SkinBoneCount]);
        boneRotations = new ValueTable(new Vector4[SkinBoneCount]);
        foreach (Material material in Materials)
        {
            material.Set("_VMorphTex", MorphOffsets);
            material.Set("_VMorphs", activeMorphs);
            material.Set("_BonePos", bonePositions);
            material.Set("_BoneRot", boneRotations);
        }
    }

    protected override void OnLateFrame()
    {
        UpdateMorphs();
        UpdateBones();
    }

    /// <summary>Tells the shader which morphs are on, and how far.</summary>
    private void UpdateMorphs()
    {
        int count = 0;
        foreach (VertexMorph morph in Morphs.OfType<VertexMorph>())
        {
            if (count < MostActiveMorphs && morph.value >= SmallestWeight)
                activeMorphs.Set(count++, new Vector4(morph.value, morph.offset, 0, 0));
        }

        foreach (Material material in Materials)
            material.Set("_VMorphsCount", new Vector4(count, MorphOffsets.Width, MorphOffsets.Height, 0));
    }

    /// <summary>Tells the shader where each bone carries the surface, in the figure's own space.</summary>
    private void UpdateBones()
    {
        if (bonePositions is null || boneRotations is null || !Matrix4x4.Invert(Transform.WorldMatrix, out Matrix4x4 toFigure))
            return;

        SolveIK();
        foreach (InheritTransform inherit in InheritTransforms)
            inherit.Apply();

        Quaternion turnBack = Quaternion.Inverse(Transform.Rotation);
        foreach (BoneData bone in Bones)
        {
            if (bone.bufferIdx < 0)
                continue;

            Quaternion rotation = turnBack * bone.transform.Rotation;
            Vector3 position = Vector3.Transform(bone.transform.Position, toFigure) + Vector3.Transform(bone.offset, rotation);
            bonePositions.Set(bone.bufferIdx, new Vector4(position, 0));
            boneRotations.Set(bone.bufferIdx, new Vector4(rotation.X, rotation.Y, rotation.Z, rotation.W));
        }
    }
}
