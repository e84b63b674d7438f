/*
 * Checks how motion and pose files become curves, and how these move a figure. Motion files come
 * from MotionWriter and mostly go straight to VmdLoader as bytes, while the pose is a text read
 * from the shelf. One test takes the whole way: it loads a figure, makes a clip for it and lets an
 * Animator play that. Frames count thirty to the second, so frame 30 appears as time 1 in the
 * curves.
 */
using System.Numerics;
using System.Text;
using Velmora.Data.Resources;
using Velmora.Engine.Animation;
using Velmora.Engine.Tests;
using Velmora.Models;
using Velmora.Models.Motions;
using Velmora.Tests.Stage;

namespace Velmora.Tests.Models;

public sealed class MotionTests : EngineTest
{
    private readonly StoryShelf shelf = new();

    public MotionTests() => ResourceProvider.Provider = shelf;

    [Fact]
    public void A_bent_way_is_followed_in_small_steps()
    {
        // The first channel, X, gets the bend x1 = 127, y1 = 0, x2 = 0, y2 = 127; the others stay
        // straight. The later frame is listed first, so the loader has to sort them.
        var file = new MotionWriter
        {
            Bends = [127, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 127, 0, 0, 0, .. new byte[48]],
            Bones = { ("右腕", 30, new Vector3(10, 4, 0), Quaternion.Identity), ("右腕", 0, default, Quaternion.Identity) },
        };

        VmdMotion.BoneCurves bone = VmdLoader.LoadVmd(file.ToBytes(), "wave")!.boneCurves["右腕"];

        // Eight equal steps along the bend give nine keys. At 1/8 the time is (3 * 49 + 1) / 512 =
        // 0.2890625, and the value is 10 * (3 * 7 + 1) / 512 = 0.4296875.
        Assert.Equal(
            [0, 0.2890625f, 0.4375f, 0.4921875f, 0.5f, 0.5078125f, 0.5625f, 0.7109375f, 1],
            bone.posX.Keys.Select(key => key.Time), new Nearly());
        Assert.Equal(
            [0, 0.4296875f, 1.5625f, 3.1640625f, 5, 6.8359375f, 8.4375f, 9.5703125f, 10],
            bone.posX.Keys.Select(key => key.Value), new Nearly());
        // A straight channel needs only its two keys, with the slope of 4 units in one second.
        Assert.Equal([4f, 4f], bone.posY.Keys.Select(key => key.Time == 0 ? key.OutSlope : key.InSlope), new Nearly());
    }

    [Fact]
    public void A_motion_moves_a_figure_and_turns_it_the_short_way()
    {
        PmxWriter figure = ModelTests.MakeArm();
        // The slash would split the name if it were taken as a path, so this shows that the bone
        // is still found.
        figure.Bones[0] = new("arm/left", default);
        figure.Morphs.Add(new("smile", 1, (0, Vector3.UnitX)));
        shelf.Write("figure.pmx", figure.ToBytes());
        MMDModel model = PmxLoader.Load("figure.pmx")!;

        // "smile" has two entries for frame 0, of which the last, 0, must win: halfway to 1 that
        // gives 0.5, whereas the first would give 0.75.
        var file = new MotionWriter
        {
            Bones =
            {
                ("arm/left", 0, default, Transform.FromDegrees(new Vector3(0, 350, 0))),
                ("arm/left", 30, Vector3.UnitX, Transform.FromDegrees(new Vector3(0, 20, 0))),
                ("nobody", 0, default, Quaternion.Identity),
            },
            Morphs = { ("smile", 30, 1), ("smile", 0, 0.5f), ("smile", 0, 0) },
        };
        AnimationClip clip = VmdLoader.LoadVmd(file.ToBytes(), "wave")!.CreateClip(model.Transform)!;
        // This fits three curves for the place, three for the turn and one for "smile", with none
        // for "nobody", which the figure lacks.
        Assert.Equal(7, clip.Curves.Count);

        Animator animator = model.SceneObject.AddComponent<Animator>();
        animator.States = new AnimatorStates("motion", new AnimatorState { Name = "wave", Clip = clip });
        animator.Play("wave", 0.5f);
        // Play begins halfway through, and a speed of 0 holds it there while the steps carry the
        // pose to the figure.
        animator.Speed = 0;
        Steps(2);

        Transform arm = model.Bones[0].transform;
        Assert.Equal(0.5f, arm.LocalPosition.X, 3);
        // From 350 to 20 degrees the short way is 30 degrees, with its middle at 5; the long way
        // would pass 185.
        Assert.Equal(5, Transform.ToDegrees(arm.LocalRotation).Y, 2);
        Assert.Equal(0.5f, model.Morphs[0].value, 3);
    }

    [Fact]
    public void Switches_of_chains_stand_behind_the_shadows()
    {
        var file = new MotionWriter
        {
            Shadows = 3,
            Switches = { (30, "leg", false), (60, "leg", true), (60, "leg", false), (0, "arm", false) },
        };

        VmdMotion motion = VmdLoader.LoadVmd(file.ToBytes(), "kneel")!;

        // Here 1 means off and 0 on, and a chain is on before its first switch. Of the two entries
        // for frame 60 the first counts, so the chain ends switched on.
        Assert.Equal([0, 0, 1, 1, 0], motion.ikCurves["leg"].Keys.Select(key => key.Value));
        // An extra key 1/300 of a second before each change holds the old value, which turns the
        // slope into a step.
        Assert.Equal([0, 0.99667f, 1, 1.99667f, 2], motion.ikCurves["leg"].Keys.Select(key => key.Time), new Nearly());
        Assert.Equal([1], motion.ikCurves["arm"].Keys.Select(key => key.Value));
    }

    [Fact]
    public void Old_and_cut_files_keep_what_they_hold()
    {
        byte[] whole = new MotionWriter { Shadows = 3, Morphs = { ("smile", 0, 1) } }.ToBytes();
        byte[] cut = [.. whole];
        // Behind the morphs come four counts of 4 bytes and three shadows of 9, so the count of
        // cameras starts 43 bytes before the end.
        int cameraCount = whole.Length - (3 * 9) - (4 * 4);
        cut[cameraCount] = 200;

        // The first file ends before the count of switches; the second promises 200 cameras that
        // aren't there. The morphs, read earlier, must survive both.
        foreach (byte[] file in (byte[][])[whole[..^4], cut])
            Assert.Equal(["smile"], VmdLoader.LoadVmd(file, "old")!.morphCurves.Keys);
    }

    [Theory]
    [InlineData("\r\n")]
    [InlineData("\n")]
    public void A_pose_is_read_with_any_line_ends(string lineEnd)
    {
        // Spaces, comments and blank lines are part of the test, and so is the second entry for
        // "arm", whose X of 4 must replace the 1.5.
        const string Pose = """
            Vocaloid Pose Data file

            figure.osm; // the model
            3;          // bones

            Bone0{arm
              1.5,2,-3e-1;
              0,0.7071068,0,0.7071068;
            }

            Bone1{leg
              0,0,0;
              0,0,0,1;
            }

            Bone2{arm
              4,5,6;
              0,0,0,1;
            }
            """;
        // The line ends are set here, as those in the literal depend on how the source was saved.
        shelf.Write("pose.vpd", Encoding.ASCII.GetBytes(Pose.ReplaceLineEndings(lineEnd)));

        VmdMotion pose = VmdLoader.Load("pose.vpd")!;

        Assert.Equal(["arm", "leg"], pose.boneCurves.Keys);
        Assert.Equal([4f, 4f], pose.boneCurves["arm"].posX.Keys.Select(key => key.Value));
        // The loader for motions alone has to turn a pose down with null.
        Assert.Null(VmdLoader.LoadVmd("pose.vpd"));
    }

    [Fact]
    public void Angles_give_their_rotation_back()
    {
        // At -90 and 90 different angles describe the same rotation, so rotations are compared and
        // not angles. A rotation and its negative are the same too, hence the absolute value.
        for (int x = -90; x <= 90; x += 15)
        {
            Quaternion rotation = Transform.FromDegrees(new Vector3(x, 70, 200));
            Quaternion again = Transform.FromDegrees(Transform.ToDegrees(rotation));
            Assert.Equal(1, Math.Abs(Quaternion.Dot(rotation, again)), 3);
        }
    }

    private sealed class Nearly : IEqualityComparer<float>
    {
        public bool Equals(float x, float y) => Math.Abs(x - y) < 1e-4f;

        /// <summary>
        /// Numbers that count as equal must share a hash, and with a tolerance only a constant can
        /// promise that.
        /// </summary>
        public int GetHashCode(float number) => 0;
    }
}
