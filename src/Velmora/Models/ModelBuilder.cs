/*
 * Turns a parsed PmxFile into an MMDModel with its mesh, materials, bones, chains and morphs.
 * Build runs the steps in an order that matters: the morphs give each moved vertex a slot, the
 * mesh stores these slots and, on the way, numbers the bones that vertices name, and the bone data
 * then looks those numbers up. The scene objects of the bones exist from the start, so chains,
 * links and parents can refer to any of them by number. Numbers that don't fit the file end in an
 * InvalidDataException.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Solids;
using Velmora.Models.Files;

namespace Velmora.Models;

/// <summary>
/// Builds a figure outside of every scene, so that one whose file contradicts itself leaves nothing behind. Each bone hangs from a
/// pivot that holds its place at rest; what moves the bone only says how far it is from there.
/// </summary>
internal sealed class ModelBuilder(PmxFile file, string path)
{
    /// <summary>More than any chain needs to arrive; a damaged file may ask for thousands of millions.</summary>
    private const int MostRounds = 256;

    private readonly SceneObject root = SceneObject.CreateDetached($"mmd {file.Name}");
    /// <summary>
    /// One object per bone in the order of the file, so a bone's number is its index here.
    /// </summary>
    private readonly SceneObject[] bones = [.. file.Bones.Select(bone => SceneObject.CreateDetached(bone.Name))];
    /// <summary>
    /// From a bone's number in the file to its row in the shader's tables; BuildMesh fills it.
    /// </summary>
    private readonly Dictionary<int, int> skinNumbers = [];

    public MMDModel Build()
    {
        (ValueTable offsets, Dictionary<int, int> slots, Morph[] morphs) = BuildMorphs();
        // Must come before the model is put together: BuildBone and SkinBoneCount rely on the
        // finished skinNumbers.
        SolidMesh mesh = BuildMesh(slots);
        Material[] materials = new ModelMaterials(file, path).Build();
        IK[] chains = BuildChains();
        HangBones();

        var model = new MMDModel
        {
            Bones = [.. file.Bones.Select(BuildBone)],
            Morphs = morphs,
            IkChains = chains,
            InheritTransforms = [.. file.Bones.Select(bone => bone.Inherit).OfType<InheritRecord>().Select(BuildInherit)],
            Materials = materials,
            MorphOffsets = offsets,
            SkinBoneCount = skinNumbers.Count,
        };
        root.AddComponent(new SolidRenderer { Mesh = mesh, Materials = materials });
        root.AddComponent(model);
        // Comes last, so an exception in any step above leaves the root where it was created,
        // outside the scene.
        root.SetParent(null, keepWorld: false);
        return model;
    }

    private SolidMesh BuildMesh(Dictionary<int, int> slots)
    {
        var vertices = new SolidVertex[file.Vertices.Length];
        for (int i = 0; i < vertices.Length; i++)
        {
            PmxVertex vertex = file.Vertices[i];
            // A vertex that no morph moves gets slot 0, whose offset is zero in each morph's run.
            vertices[i] = new SolidVertex(
                vertex.Position,
                vertex.Normal,
                vertex.Uv,
                new Vector4(SkinNumber(vertex.Bones[0]), SkinNumber(vertex.Bones[1]), SkinNumber(vertex.Bones[2]), SkinNumber(vertex.Bones[3])),
                vertex.Weights,
                new Vector2(vertex.EdgeScale, slots.GetValueOrDefault(i)));
        }

        return new SolidMesh { Vertices = vertices, Parts = CutFaces() };
    }

    /// <summary>The place of a bone among those that carry the surface, in the order in which vertices name them.</summary>
    private int SkinNumber(int bone)
    {
        // The count is taken before the entry is added, so numbers run from 0 without gaps. If the
        // first vertex names bones 7, 0, 0 and 0, bone 7 becomes 0 and bone 0 becomes 1.
        if (!skinNumbers.TryGetValue(bone, out int number))
            skinNumbers.Add(bone, number = skinNumbers.Count);

        return number;
    }

    /// <summary>
    /// Gives each material its own run of corners, in the order of the materials, so part and
    /// material share an index.
    /// </summary>
    private List<int[]> CutFaces()
    {
        List<int[]> parts = [];
        int start = 0;
        foreach (PmxMaterial material in file.Materials)
        {
            // Comparing with what is left avoids a sum that could overflow.
            if (material.FaceVertexCount < 0 || material.FaceVertexCount > file.Faces.Length - start)
                throw new InvalidDataException($"The material '{material.Name}' asks for triangles that {path} doesn't have.");

            // The left end of the range is evaluated before the assignment: with start at 6 and a
            // count of 3 this takes 6..9 and leaves start at 9.
            parts.Add(file.Faces[start..(start += material.FaceVertexCount)]);
        }

        return parts;
    }

    private void HangBones()
    {
        for (int i = 0; i < bones.Length; i++)
        {
            SceneObject pivot = SceneObject.CreateDetached($"{file.Bones[i].Name}__pivot");
            // Has to precede the test for rings: a bone that names itself as parent is then found
            // below its own pivot.
            bones[i].SetParent(pivot, keepWorld: false);

            int parent = file.Bones[i].Parent;
            // The holder is the parent's bone, not its pivot, so the child follows the parent's
            // movement.
            SceneObject holder = parent < 0 ? root : FindBone(parent);

            // Bones that hang from each other in a ring would hang from nothing.
            if (holder.IsSelfOrBelow(pivot))
                (holder, parent) = (root, -1);

            // Positions in the file count from the model's origin, so the pivot takes the
            // difference: a bone at height 12 under a parent at 10 sits at 2. A bone moved to the
            // root keeps its full position, which is why parent was set to -1 as well.
            pivot.SetParent(holder, keepWorld: false);
            pivot.Transform.LocalPosition = file.Bones[i].Position - (parent < 0 ? Vector3.Zero : file.Bones[parent].Position);
        }
    }

    /// <summary>
    /// A bone that no vertex names gets -1, and UpdateBones passes over it. The negative offset
    /// cancels the place at rest: a bone resting at height 10 yields 10 - 10 = 0, so the surface
    /// stays put until the bone moves.
    /// </summary>
    private BoneData BuildBone(PmxBone bone, int number) => new()
    {
        name = bone.Name,
        parent = bone.Parent,
        bufferIdx = skinNumbers.GetValueOrDefault(number, -1),
        offset = -bone.Position,
        transform = bones[number].Transform,
    };

    private IK[] BuildChains()
    {
        // Holds one object per chain, named after its bone, which becomes the chain's anim.
        var switches = new SceneObject("ikstate", root);
        return [.. file.Bones.Select(bone => bone.Ik).OfType<IkRecord>().Select(record => new IK
        {
            target = bones[record.Bone].Transform,
            eff = FindBone(record.Target).Transform,
            iterations = Math.Min(record.LoopCount, MostRounds),
            fact = record.LimitAngle,
            links = [.. record.Links.Select(BuildLink)],
            anim = new SceneObject(bones[record.Bone].Name, switches).Transform,
        })];
    }

    /// <summary>
    /// The case without limits must stand first: its limits are zero vectors and would pass as
    /// flat. With mode X, Swing bends the link about x alone and keeps it between the two x values.
    /// </summary>
    private ikLink BuildLink(IkLinkRecord link) => new()
    {
        target = FindBone(link.Bone).Transform,
        limitMode = link switch
        {
            { HasLimit: false } => LimitMode.No,
            _ when IsFlat(link.LimitMin) && IsFlat(link.LimitMax) => LimitMode.X,
            _ => LimitMode.XYZ,
        },
        limitFrom = link.LimitMin,
        limitTo = link.LimitMax,
    };

    /// <summary>True when nothing but the angle about x has room.</summary>
    private static bool IsFlat(Vector3 limit) => Math.Abs(limit.Y) < 0.001f && Math.Abs(limit.Z) < 0.001f;

    private InheritTransform BuildInherit(InheritRecord record) => new()
    {
        src = FindBone(record.Parent).Transform,
        dst = bones[record.Bone].Transform,
        pos = record.Translate,
        rot = record.Rotate,
        k = record.Weight,
    };

    /// <summary>
    /// Refuses negative numbers too, through the cast, so a caller for whom -1 means none has to
    /// test for it first.
    /// </summary>
    private SceneObject FindBone(int number) =>
        (uint)number < bones.Length ? bones[number] : throw new InvalidDataException($"{path} asks for bone {number} of {bones.Length}.");

    /// <summary>
    /// Each vertex morph owns a run of the table, as long as there are vertices that any of them moves, and one more: the first
    /// group stays 0 for all other vertices.
    /// </summary>
    private (ValueTable Offsets, Dictionary<int, int> Slots, Morph[] Morphs) BuildMorphs()
    {
        PmxMorph[] moving = [.. file.Morphs.Where(morph => morph.Kind is MorphKind.Vertex)];
        var slots = new Dictionary<int, int>();
        // Goes through all moved vertices before the table is filled, so the later loop can look
        // up slots without a check.
        foreach (int vertex in moving.SelectMany(morph => morph.Vertices))
        {
            if ((uint)vertex >= file.Vertices.Length)
                throw new InvalidDataException($"{path} moves vertex {vertex} of {file.Vertices.Length}.");

            // A vertex that several morphs move keeps its first slot.
            slots.TryAdd(vertex, slots.Count + 1);
        }

        int length = slots.Count + 1;
        // Counted as long so that the product can't overflow, and at least 1 so that a model
        // without vertex morphs still has a table.
        var offsets = new Vector4[Math.Max(1, (long)moving.Length * length)];
        for (int i = 0; i < moving.Length; i++)
        {
            // Say morph 0 moves vertices 5 and 9, and morph 1 moves 9 and 12. The slots are 1, 2
            // and 3, a run is 4 long, and morph 1's offset for vertex 12 lands at 1 * 4 + 3 = 7.
            for (int j = 0; j < moving[i].Vertices.Length; j++)
                offsets[(i * length) + slots[moving[i].Vertices[j]]] = new Vector4(moving[i].Offsets[j], 0);
        }

        int width = ValueTable.UsualWidth;
        // Doubles the width until a square of it holds all entries: 5000 don't fit 64 * 64 = 4096,
        // but do fit 128 * 128.
        while (offsets.Length > width * width)
            width *= 2;

        var weights = new SceneObject("morphs", root);
        // Counts vertex morphs alone. It matches the index in moving because both follow the order
        // of the file.
        int next = 0;
        return (new ValueTable(offsets, width), slots, [.. file.Morphs.Select(Build)]);

        // Every kind gets a named object, so SetMorph finds it by name, but only vertex morphs own
        // a run: the third one begins at twice the length.
        Morph Build(PmxMorph morph)
        {
            var source = new SceneObject(morph.Name, weights);
            return morph.Kind switch
            {
                MorphKind.Group => new GroupMorph { source = source },
                MorphKind.Vertex => new VertexMorph { source = source, offset = length * next++ },
                MorphKind.Bone => new BoneMorph { source = source },
                MorphKind.Material => new MatMorph { source = source },
                _ => new UVMorph { source = source },
            };
        }
    }
}
