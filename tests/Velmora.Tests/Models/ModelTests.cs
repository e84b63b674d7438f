/*
 * Checks how model files become figures: skinning, morphs, chains of bones, inherited movement,
 * textures, and the refusal of unknown or damaged files. A test describes a file with PmxWriter,
 * often starting from MakeArm, and hands it to Load, which puts the bytes on the shelf and lets
 * PmxLoader read them from there. Changes to bones or morphs are followed by Step before the
 * results are read from transforms, materials or the mesh.
 */
using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Solids;
using Velmora.Engine.Tests;
using Velmora.Models;
using Velmora.Tests.Stage;

namespace Velmora.Tests.Models;

public sealed class ModelTests : EngineTest
{
    /// <summary>
    /// xUnit makes a new instance for each test, so each one starts with a shelf of its own, which
    /// the constructor sets as the provider before anything is loaded.
    /// </summary>
    private readonly StoryShelf shelf = new();

    public ModelTests() => ResourceProvider.Provider = shelf;

    [Fact]
    public void The_surface_follows_its_bones()
    {
        MMDModel model = Load(MakeArm())!;
        // The expected places below hold nothing of this 5, which shows that the bone tables are
        // relative to the figure and not to the world.
        model.pos = new Vector3(5, 0, 0);
        model.Bones[1].transform.LocalRotation = Transform.FromDegrees(new Vector3(0, 0, 90));
        Step();

        // The elbow at 0, 2 stays, and what was above it now lies to its left; the skin between them goes half the way.
        AssertNear(new Vector3(-1, 2, 0), Carry(model, vertex: 1));
        // Half of (0, 3), where the shoulder leaves it, and half of (-1, 2), where the elbow takes
        // it, give (-0.5, 2.5).
        AssertNear(new Vector3(-0.5f, 2.5f, 0), Carry(model, vertex: 2));
    }

    [Fact]
    public void Vertices_number_the_bones_that_carry_them()
    {
        // The three vertices use one bone, two bones, and the kind 3 that also has two bones but
        // further data behind its weight; the last two must come out alike.
        var file = new PmxWriter
        {
            Bones = { new("a", default), new("b", default), new("c", default), new("d", default) },
            Vertices = { new(default, 0, [3]), new(default, 1, [1, 3], 0.25f), new(default, 3, [1, 3], 0.25f) },
        };

        SolidMesh mesh = Load(file)!.SceneObject.GetComponent<SolidRenderer>()!.Mesh!;

        // Bone numbers in the mesh differ from those in the file: here bone 3 becomes 0 and bone 1
        // becomes 2. Slots without a bone hold 1, which does no harm as their weight is 0.
        Assert.Equal([new(0, 1, 1, 1), new(2, 0, 1, 1), new(2, 0, 1, 1)], mesh.Vertices.Select(vertex => vertex.Color));
        // The file stores only the first weight of two, so 0.25 has to bring 0.75 for the second
        // bone.
        Assert.Equal([new(1, 0, 0, 0), new(0.25f, 0.75f, 0, 0), new(0.25f, 0.75f, 0, 0)], mesh.Vertices.Select(vertex => vertex.Tangent));
    }

    [Fact]
    public void Each_vertex_morph_has_its_own_offsets()
    {
        // A morph of another kind stands between the two vertex morphs, to show that it takes no
        // room in the table of offsets.
        PmxWriter file = MakeArm();
        file.Morphs.Add(new("smile", 1, (0, Vector3.UnitX), (2, Vector3.UnitY)));
        file.Morphs.Add(new("all", 0));
        file.Morphs.Add(new("frown", 1, (2, Vector3.UnitZ), (1, Vector3.One)));

        MMDModel model = Load(file)!;
        Assert.True(model.SetMorph("frown", 0.5f));
        // A name the model doesn't have is answered with false and must leave the values checked
        // below as they are.
        Assert.False(model.SetMorph("grin", 1));
        Step();

        Material material = Assert.Single(model.Materials);
        Assert.Equal(new Vector4(1, 512, 1, 0), material.Values["_VMorphsCount"]);
        // The weight comes first, then where the offsets of "frown" start: at 4, behind the four
        // entries of "smile".
        Assert.Equal(new Vector4(0.5f, 4, 0, 0), material.Tables["_VMorphs"].Values[0]);
        Assert.Equal(
            [default, Vector4.UnitX, Vector4.UnitY, default, default, default, Vector4.UnitZ, new(1, 1, 1, 0)],
            material.Tables["_VMorphTex"].Values);
        // Vertices get their slot in the order in which morphs first mention them: 0, 2, 1. Slot 0
        // stays empty. The offset of "frown" for vertex 2 is therefore at 4 + 2 = 6, and that for
        // vertex 1 at 4 + 3 = 7.
        Assert.Equal([1, 3, 2], model.SceneObject.GetComponent<SolidRenderer>()!.Mesh!.Vertices.Select(vertex => vertex.Uv2.Y));
    }

    [Fact]
    public void A_chain_reaches_for_its_goal_until_it_is_switched_off()
    {
        PmxWriter file = MakeArm();
        file.Bones.Add(new("hand", new Vector3(0, 4, 0), Parent: 1));
        // The goal rests where the hand is, at 0, 4. The links run from the elbow, next to the
        // hand, back to the shoulder.
        file.Bones.Add(new("goal", new Vector3(0, 4, 0)) { Ik = new(Target: 2, LoopCount: 40, LimitAngle: 1, 1, 0) });
        MMDModel model = Load(file)!;
        Transform hand = model.Bones[2].transform;

        // Local positions count from the resting place, so the goal goes to (0, 4) + (2, -2) = (2,
        // 2). That is about 2.83 from the shoulder and within reach of two bones of length 2.
        model.Bones[3].transform.LocalPosition = new Vector3(2, -2, 0);
        Step();
        // The solver only comes closer with each loop, so one decimal has to do.
        AssertNear(new Vector3(2, 2, 0), hand.Position, precision: 1);

        // An X of 1 switches the chain off. The goal then returns to its rest, and the hand must
        // not go after it.
        model.IkChains[0].anim.LocalPosition = Vector3.UnitX;
        model.Bones[3].transform.LocalPosition = default;
        Step();
        AssertNear(new Vector3(2, 2, 0), hand.Position, precision: 1);
    }

    [Fact]
    public void A_bone_takes_over_a_part_of_anothers_movement()
    {
        PmxWriter file = MakeArm();
        // Half of the elbow's movement and half of its turn: 2 becomes 1, and 60 degrees become
        // 30.
        file.Bones.Add(new("twist", new Vector3(0, 3, 0), Parent: 0) { Inherit = (1, 0.5f, true, true) });
        MMDModel model = Load(file)!;
        model.Bones[1].transform.LocalPosition = new Vector3(2, 0, 0);
        model.Bones[1].transform.LocalRotation = Transform.FromDegrees(new Vector3(0, 60, 0));
        Step();

        Assert.Equal(new Vector3(1, 0, 0), model.Bones[2].transform.LocalPosition);
        AssertNear(new Vector3(0, 30, 0), Transform.ToDegrees(model.Bones[2].transform.LocalRotation));
    }

    [Fact]
    public void Bones_in_a_ring_hang_from_the_figure()
    {
        PmxWriter file = MakeArm();
        // Shoulder and elbow now name each other as parent, so neither has a way up to the figure.
        file.Bones[0] = new("shoulder", default, Parent: 1);

        MMDModel model = Load(file)!;

        // The ring is opened at the elbow, which hangs from the figure, while the shoulder keeps
        // its parent. Each bone sits in a pivot object of its own.
        Assert.NotNull(model.SceneObject.FindPath("elbow__pivot/elbow/shoulder__pivot/shoulder"));
    }

    [Theory]
    [InlineData("PMD", null)]
    [InlineData("version", "Unsupported PMX version: 2.1")]
    [InlineData("encoding", "Unsupported PMX: unsupported text encoding")]
    [InlineData("empty", "Unsupported PMX: no verts found")]
    [InlineData("skin", "pmx load error: invalid skining\n")]
    [InlineData("morph", "Unsupported morph type: 9")]
    public void Unknown_kinds_are_refused_whole(string fault, string? message)
    {
        List<string> errors = [];
        Log.Written += entry => errors.Add(entry.Message);
        // "PMD", "skin" and "morph" start from the sound arm, and get their fault further down.
        PmxWriter file = fault switch
        {
            "version" => new() { Version = 2.1f },
            "encoding" => new() { Encoding = 1 },
            "empty" => new(),
            _ => MakeArm(),
        };
        if (fault == "skin")
            file.Vertices.Add(new(default, 4, []));
        else if (fault == "morph")
            file.Morphs.Add(new("new", 9));

        byte[] bytes = file.ToBytes();
        // Turns the signature from "PMX " into "PMD ", which has to be turned down without an
        // error in the log.
        if (fault == "PMD")
            bytes[2] = (byte)'D';

        // Counted before loading, so that a half-built figure left in the scene would show.
        int objects = Scenes.Active.Roots.Count;
        Assert.Null(Load(bytes));
        Step();

        Assert.Equal(objects, Scenes.Active.Roots.Count);
        Assert.Equal(message is null ? [] : [message], errors);
    }

    [Fact]
    public void A_damaged_file_leaves_nothing_behind()
    {
        byte[] whole = MakeArm().ToBytes();
        int objects = Scenes.Active.Roots.Count;
        // From 5 on the four bytes of the signature are whole. Even a cut in the last twelve
        // bytes, which only hold empty counts, must throw.
        for (int length = 5; length < whole.Length; length++)
            Assert.ThrowsAny<Exception>(() => Load(whole[..length]));

        // The header takes 17 bytes: 4 of signature, 4 of version, 1 for the number of settings
        // and 8 settings. Damage starts right behind it.
        for (int place = 17; place < whole.Length; place++)
        {
            byte[] damaged = [.. whole];
            // In the highest byte of a count this makes a number above two billion, which must end
            // in one of the two exceptions caught here and not, say, in a lack of memory.
            damaged[place] = 0x7F;
            try
            {
                // Some damage only changes a value and the figure still loads; it is destroyed so
                // that the count at the end holds.
                Load(damaged)?.SceneObject.Destroy();
            }
            catch (Exception error) when (error is IOException or InvalidDataException)
            {
            }
        }

        Step();
        Assert.Equal(objects, Scenes.Active.Roots.Count);
    }

    [Fact]
    public void Pictures_are_found_beside_the_figure_and_nowhere_outside()
    {
        PmxWriter file = MakeArm();
        // Paths start from the folder of the figure, "models", and may use either slash. One step
        // up still lies within the resources, two steps lead out of them and must give no texture.
        file.Textures.AddRange(["tex\\skin.png", "../shared/cloth.png", "../../secret.png"]);
        file.Materials.Clear();
        file.Materials.AddRange(Enumerable.Range(0, 3).Select(i => new PmxWriter.Skin($"{i}", Vector4.One, 0) { Texture = i }));

        MMDModel model = Load(file)!;

        Assert.Equal(
            ["models/tex/skin.png", "shared/cloth.png", null],
            model.Materials.Select(material => material.Textures.GetValueOrDefault("_MainTex")?.Name));
    }

    /// <summary>Two bones, one above the other, and a triangle on the upper one whose last corner both of them hold.</summary>
    internal static PmxWriter MakeArm() => new()
    {
        Bones = { new("shoulder", default), new("elbow", new Vector3(0, 2, 0), Parent: 0) },
        Vertices =
        {
            new(new Vector3(1, 2, 0), 0, [1]),
            new(new Vector3(0, 3, 0), 0, [1]),
            new(new Vector3(0, 3, 0), 1, [0, 1], 0.5f),
        },
        Faces = { 0, 1, 2 },
        Materials = { new("skin", Vector4.One, 3) },
    };

    private MMDModel? Load(PmxWriter file) => Load(file.ToBytes());

    /// <summary>
    /// Each call uses the same name, so the newest bytes have to replace the earlier ones. The
    /// folder in the name matters to the test of pictures.
    /// </summary>
    private MMDModel? Load(byte[] file)
    {
        shelf.Write("models/figure.pmx", file);
        return PmxLoader.Load("models/figure.pmx");
    }

    /// <summary>Where the shader puts a vertex in the figure's own space.</summary>
    private static Vector3 Carry(MMDModel model, int vertex)
    {
        // Sums over four bone slots: the vertex turned by the bone, plus the bone's offset, times
        // the weight. The offset already makes up for the pivot: with the elbow at (0, 2) turned
        // by 90 degrees, (0, 3) turns to (-3, 0) and the offset (2, 2) brings it to (-1, 2).
        Material material = model.Materials[0];
        SolidVertex corner = model.SceneObject.GetComponent<SolidRenderer>()!.Mesh!.Vertices[vertex];
        Vector3 place = default;
        for (int i = 0; i < 4; i++)
        {
            int bone = (int)corner.Color[i];
            Vector4 turn = material.Tables["_BoneRot"].Values[bone];
            Vector3 carried = Vector3.Transform(corner.Position, new Quaternion(turn.X, turn.Y, turn.Z, turn.W));
            place += (carried + material.Tables["_BonePos"].Values[bone].AsVector3()) * corner.Tangent[i];
        }

        return place;
    }

    /// <summary>
    /// The precision is a number of decimals, applied to each axis alone.
    /// </summary>
    private static void AssertNear(Vector3 expected, Vector3 actual, int precision = 3)
    {
        for (int i = 0; i < 3; i++)
            Assert.Equal(expected[i], actual[i], precision);
    }
}
