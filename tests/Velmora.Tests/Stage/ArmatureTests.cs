/*
 * Checks skeletal figures first on their own and then as parts of a stage. The first tests share
 * one armature, move its clock with Advance and read back through the Pose helper which displays
 * it wears and where they lie. Lip sync drives that same armature from a byte file built by
 * LipFile. The later tests write the skeleton and atlas into the story files, load a layout, add
 * the object and look at what is drawn or hit. Files have to be written before the layout that
 * names them is loaded and drawn.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Stage;
using Velmora.Stage.Armatures;

namespace Velmora.Tests.Stage;

/// <summary>Figures of joints: what they wear, play and say.</summary>
public sealed class ArmatureTests : StageTest
{
    /// <summary>In the file y goes down, and a frame lasts a tenth of a second.</summary>
    private const string Skeleton = """
        {"frameRate": 10, "armature": [{
            "name": "hero",
            "bone": [{"name": "head", "parent": "root", "transform": {"y": -100}}, {"name": "root", "transform": {"x": 5}}],
            "slot": [{"name": "eyes", "parent": "head"}, {"name": "mouth", "parent": "head", "color": {"aM": 50}}, {"name": "tag_hat", "parent": "root"}],
            "skin": [{"slot": [
                {"name": "eyes", "display": [{"name": "eyes_blue"}, {"name": "eyes_happy"}]},
                {"name": "mouth", "display": [{"name": "mouth_smile", "transform": {"y": 10}}]},
                {"name": "tag_hat", "display": [{"name": "hat_red"}, {"name": "hat_blue"}]}]}],
            "animation": [
                {"name": "jump", "duration": 10, "bone": [{"name": "root", "translateFrame": [{"duration": 10, "tweenEasing": 0}, {"duration": 0, "y": -40}]}]},
                {"name": "turn", "duration": 10, "bone": [{"name": "root", "rotateFrame": [{"rotate": 90}]}]},
                {"name": "speak_min", "bone": [{"name": "head", "translateFrame": [{"x": 0}]}]},
                {"name": "speak_max", "bone": [{"name": "head", "translateFrame": [{"x": 100}]}]},
                {"name": "speak_stop", "bone": [{"name": "head", "translateFrame": [{"x": 7}]}]}]}]}
        """;

    /// <summary>
    /// Leaves out eyes_happy, so a figure wearing it draws no eyes. The mouth is a 2 by 1 piece
    /// that sits 4 from the left and 6 from the top of a 10 by 8 frame, which shifts it away from
    /// the middle of its bone.
    /// </summary>
    private const string Atlas = """
        {"imagePath": "hero_tex", "width": 4, "height": 4, "SubTexture": [
            {"name": "eyes_blue", "x": 0, "y": 0, "width": 2, "height": 2},
            {"name": "mouth_smile", "x": 2, "y": 0, "width": 2, "height": 1, "frameX": -4, "frameY": -6, "frameWidth": 10, "frameHeight": 8}]}
        """;

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so tags and motions set on the
    /// hero do not reach the next one.
    /// </summary>
    private readonly Armature hero = new(ArmatureReader.Read("hero_ske.json", Skeleton, "hero")!);

    [Theory]
    [InlineData("", "eyes_blue,mouth_smile,hat_red")]
    [InlineData("eyes:happy,wide,mouth:", "eyes_happy,hat_red")]
    [InlineData("blue", "eyes_blue,mouth_smile,hat_blue")]
    [InlineData("eyes:green,eye:s_h,:lost", "eyes_happy,mouth_smile,hat_red")]
    public void Tags_dress_slots_by_the_beginnings_of_their_names(string tags, string shown)
    {
        // A tag with a colon names a slot and a display: "eyes:happy" picks eyes_happy, and
        // "mouth:" with nothing behind it empties the slot. "blue" names no slot and still reaches
        // hat_blue. Tags that fit nothing, such as "wide" or "eyes:green", leave the slot as it
        // was.
        hero.Dress(tags);
        Assert.Equal(shown, string.Join(',', Pose().Keys));
    }

    [Fact]
    public void A_motion_plays_as_often_as_asked_and_holds_its_last_pose()
    {
        int ended = 0;
        hero.Play("jump", playTimes: 2, onEnd: () => ended++);
        // The jump lasts 10 frames, so one second. After 1.5 seconds the second pass is half done:
        // the head rests at 100 and the root has risen by 20 of its 40, which gives 120.
        hero.Advance(1.5f);
        Assert.Equal((0, new Vector2(5, 120)), (ended, Pose()["eyes_blue"]));

        hero.Advance(0.5f);
        // Time beyond the last pass must neither move the figure nor call onEnd again.
        hero.Advance(3);
        Assert.Equal((1, new Vector2(5, 140)), (ended, Pose()["eyes_blue"]));

        hero.Play("jump", playTimes: 0, onEnd: () => ended++);
        // Zero play times means without end: 7.25 seconds are a quarter into the eighth pass, so
        // the height is 100 + 10 and the count stays at 1.
        hero.Advance(7.25f);
        Assert.Equal((1, new Vector2(5, 110)), (ended, Pose()["eyes_blue"]));

        // What would never end is over when something else takes its place.
        hero.ShowEnd("turn");
        hero.Advance(0.1f);
        Assert.Equal(2, ended);
        // Turning the root by 90 degrees swings the head from 100 above it to 100 beside it, and
        // the root itself stands at x = 5. The rotation goes through floats, so three decimals are
        // compared.
        Assert.Equal(105, Pose()["eyes_blue"].X, 3);
    }

    [Theory]
    [InlineData("0")]
    [InlineData("-0")]
    [InlineData("-0.0")]
    public void A_motion_without_length_is_over_at_once(string duration)
    {
        // The replacement hits the length of the animations and that of the first jump frame
        // alike. Negative zero is covered because it is a different bit pattern that still
        // compares equal to zero.
        var blinker = new Armature(ArmatureReader.Read("hero_ske.json", Skeleton.Replace("\"duration\": 10", $"\"duration\": {duration}"), "hero")!);
        bool isOver = false;
        blinker.Play("jump", playTimes: 1, onEnd: () => isOver = true);
        blinker.Advance(0.1f);
        Assert.True(isOver);
    }

    [Fact]
    public void Lips_follow_the_voice_and_close_when_it_ends()
    {
        var lips = LipSync.Start(hero, LipFile(rate: 30, 0, 1, 0.5f), weight: 1)!;
        Assert.Equal(0, Opening());

        // Lip sync counts milliseconds: 50 of them at 30 levels a second are 1.5 levels, halfway
        // between 1 and 0.5.
        Assert.True(lips.Advance(50));
        Assert.Equal(0.75f, Opening());

        // At 100 milliseconds all three levels are used up, which the result false tells. The
        // mouth closes through speak_stop, which moves the head by 7 and shows once the hero has
        // advanced.
        Assert.False(lips.Advance(50));
        lips.Stop();
        hero.Advance(0.1f);
        Assert.Equal(0.07f, Opening(), 4);

        // The root adds 5 to x and speak_max moves the head by 100, so this turns the place of the
        // eyes back into a level from 0 to 1.
        float Opening() => (Pose()["eyes_blue"].X - 5) / 100;
    }

    [Fact]
    public void Lips_ignore_files_that_are_none()
    {
        Assert.Null(LipSync.Start(hero, LipFile(rate: 0, 1), 1));
        Assert.Null(LipSync.Start(hero, LipFile(rate: 30), 1));
        // Without its last byte the file holds less than its count of levels promises.
        Assert.Null(LipSync.Start(hero, LipFile(rate: 30, 1, 1)[..^1], 1));
        Assert.Null(LipSync.Start(hero, [1, 2, 3], 1));

        byte[] other = LipFile(rate: 30, 1);
        // Byte 4 is the lowest of the second number in the header, which becomes 2 instead of 1.
        other[4] = 2;
        Assert.Null(LipSync.Start(hero, other, 1));
    }

    [Fact]
    public void A_figure_on_stage_plays_and_tells_once_when_all_of_it_is_done()
    {
        Files.Write("chara/hero_ske.json", Skeleton);
        Files.Write("chara/hero_tex.json", Atlas);
        LoadStage("""
            <node name="twins">
              <dragonbones path="chara/hero_ske.json" armature="hero" slotTags="eyes:happy"><image name="shadow" w="10" h="10" /></dragonbones>
              <dragonbones name="right" path="chara/hero_ske.json" armature="hero" x="200" />
              <dragonbones path="chara/hero_ske.json" armature="nobody"><image name="ghost" w="10" h="10" /></dragonbones>
              <dragonbonestags target="right" tags="mouth:" />
            </node>
            """);
        CanvasManager.AddObject("twins", "twins");
        int ended = 0;
        CanvasManager.SetAnim("twins", "jump", 1, 0, () => ended++);

        // Only what the atlas has can be seen: here the one's mouth, cut from a larger frame, and there the other's eyes.
        List<Shown> drawn = Draw(0.5f);
        // The figure without a name gets a made-up one. An armature that the skeleton lacks draws
        // nothing itself, but its child image still appears.
        Assert.Equal(["_ID#0", "shadow", "right", "ghost"], drawn.Select(shown => shown.Name));
        // Halfway through the jump the head is at 120 and the mouth's middle 10 below it. The
        // frame's top is thus 114, the piece begins 6 lower at 108 and is 1 high, so its lower
        // edge is 107.
        Assert.Equal(new(4, 107, 2, 1), drawn[0].Area);
        Assert.Equal(new(204, 119, 2, 2), drawn[2].Area);

        CanvasManager.FinishAnimations();
        // Two figures play the jump, yet the caller hears of it once.
        Assert.Equal(1, ended);
        Assert.Equal(127, Draw()[0].Area.Y);
    }

    [Theory]
    [InlineData(1, "hero")]
    [InlineData(8, null)]
    [InlineData(13, "hero")]
    public void A_figure_is_hit_where_a_part_of_it_shows(float height, string? hit)
    {
        Files.Write("chara/hero_ske.json", Skeleton);
        Files.Write("chara/hero_tex.json", Atlas);
        LoadStage("<dragonbones name='hero' path='chara/hero_ske.json' armature='hero' x='200' />");
        CanvasManager.AddObject("hero", "hero");
        Rect figure = Assert.Single(Draw()).Area;
        // The eyes span 99 to 101 and the mouth 87 to 88, so the drawn area reaches over the gap
        // between them.
        Assert.Equal(14, figure.Height);

        // Measured from the lower edge at 87, 1 meets the mouth, 8 falls into the gap at 95 and 13
        // meets the eyes at 100.
        Backend.Next.Pointer = figure.Min + new Vector2(1, height);
        Step();
        Assert.Equal(hit, CanvasManager.HitTest(countsFigures: true));
        Assert.Null(CanvasManager.HitTest());
    }

    [Fact]
    public void What_a_figure_wears_does_not_depend_on_the_order_in_which_it_was_chosen()
    {
        Files.Write("chara/hero_ske.json", Skeleton);
        Files.Write("chara/hero_tex.json", Atlas);
        LoadStage("""
            <node name="hero">
              <dragonbones path="chara/hero_ske.json" armature="hero" slotTags="eyes:" />
              <variants name="style" default="shy"><dragonbonestags name="shy" tags="mouth:" /><dragonbonestags name="open" tags="mouth:smile" /></variants>
              <variants name="scarf"><dragonbonestags name="high" tags="mouth:" /></variants>
            </node>
            """);
        CanvasManager.AddObject("hero", "hero");
        CanvasManager.SetObjectVar("hero", "scarf", "high");
        Draw();
        CanvasManager.SetObjectVar("hero", "style", "open");
        // The scarf empties the mouth and stands later in the layout than the style, so it wins
        // although the style was chosen last. With the eyes empty too, nothing of the figure has
        // any width.
        Assert.Equal(0, Assert.Single(Draw()).Area.Width);

        CanvasManager.SetObjectVar("hero", "scarf", null);
        Assert.Equal(2, Assert.Single(Draw()).Area.Width);
    }

    private static byte[] LipFile(short rate, params float[] levels)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        // The header is two ints, then rate and count as shorts, 12 bytes in all before the
        // levels.
        writer.Write(0);
        writer.Write(1);
        writer.Write(rate);
        writer.Write((short)levels.Length);
        foreach (float level in levels)
            writer.Write(level);

        return file.ToArray();
    }

    /// <summary>What the hero shows, and where its middle lies.</summary>
    private OrderedDictionary<string, Vector2> Pose()
    {
        OrderedDictionary<string, Vector2> shown = [];
        // Add throws on a name that is already there, so a display posed twice fails the test. The
        // order of the keys is the order of drawing.
        hero.Pose((display, place, _) => shown.Add(display.Name, place.Translation));
        return shown;
    }
}
