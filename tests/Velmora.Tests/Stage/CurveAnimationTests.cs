/*
 * Checks the curve animations that are read from XML: the values between keys, the length of the
 * whole, the lookup of curves, and how mistakes are told. Keys are written in seconds, while
 * lengths and times asked for are in milliseconds. Tests of good files go through the Read helper,
 * which insists that loading succeeds. Mistakes come in two kinds: some throw a FormatException,
 * others only write to the log and leave the animation loaded.
 */
using System.Numerics;
using Velmora.Data.Resources;
using Velmora.Engine.Tests;
using Velmora.Stage.Animations;

namespace Velmora.Tests.Stage;

/// <summary>
/// Time is passed to Get directly in these tests, so no clock has to run for a curve to be read.
/// </summary>
public sealed class CurveAnimationTests : EngineTest
{
    [Theory]
    [InlineData("false", 250, 2.5f)]
    [InlineData("false", -5, 0)]
    [InlineData("false", 1500, 10)]
    [InlineData("true", 1000, 10)]
    [InlineData("true", 1150, 10)]
    [InlineData("true", 1500, 3)]
    [InlineData(" TRUE ", 2400, 0)]
    public void A_curve_passes_from_key_to_key_and_begins_anew_with_the_longest(string loop, int time, float value)
    {
        CurveAnimation animation = Read($"""
            <animation loop="{loop}">
              <curve name="scale" type="float"><key t="0" v="0" /><key t="1" v="10" /></curve>
              <curve name="pos" type="vec2"><key t="1.2" x="1" /></curve>
            </animation>
            """);

        Assert.Equal(1200, animation.Length);
        // The longest curve sets the length, here 1200 from "pos". Without a loop, times outside
        // the keys hold the nearest value. With one, 1150 still holds 10 because the shared end is
        // not reached, and 1500 wraps to 300, which gives 3.
        Assert.Equal(value, animation.GetCurve<float>("scale")!.Get(time), 5);
    }

    [Fact]
    public void Curves_are_found_by_name_and_kind()
    {
        CurveAnimation animation = Read("""
            <animation loop="false">
              <curve name="pos" type="float"><key t="2.3" v="1" /></curve>
              <curve name="pos" type="vec2"><key t="1.9999" x="3" /></curve>
              <curve name="rot" type="Float"><key v="1" /></curve>
              <curve type="float"><key v="1" /></curve>
              <curve name="scale" type="float" />
              <path />
            </animation>
            """);

        Assert.Equal(2300, animation.Length);
        // Before its first key a curve has that key's value, and a missing y is 0.
        Assert.Equal(new Vector2(3, 0), animation.GetCurve<Vector2>("pos")!.Get(0));
        Assert.Equal(1, animation.GetCurve<float>("pos")!.Get(0));
        // The kind is case-sensitive, so "Float" makes no float curve.
        Assert.Null(animation.GetCurve<float>("rot"));
        // A curve without keys is as good as absent.
        Assert.Null(animation.GetCurve<float>("scale"));
    }

    [Fact]
    public void Keys_count_in_the_order_in_which_they_are_written()
    {
        CurveAnimation animation = Read("""
            <animation loop="false">
              <curve name="rot" type="float"><key t="0" v="0" /><key t="1" v="10" /><key t="0.5" v="100" /></curve>
            </animation>
            """);

        // The length is the time of the last key written, not the greatest time.
        Assert.Equal(500, animation.Length);
        // At 600 the pair from 0 to 1 second is met first and gives 6. Sorted keys would give 82,
        // on the way from 100 at 0.5 to 10 at 1.
        Assert.Equal(6, animation.GetCurve<float>("rot")!.Get(600));
    }

    [Theory]
    [InlineData("<animation />", "tide.xml:1: loop must be true or false.")]
    [InlineData("<animation loop='true'>\n<!-- no --></animation>", "tide.xml:2: only elements can stand in <animation>.")]
    [InlineData("<animation loop='true'><curve name='a' type='float'>\n<key v='x' /></curve></animation>", "tide.xml:2: v cannot be \"x\".")]
    [InlineData("<animation loop='true'>\n<curve></animation>", "tide.xml:2: the file is not well-formed: ")]
    public void Mistakes_are_told_with_their_line(string text, string message) =>
        Assert.StartsWith(message, Assert.Throws<FormatException>(() => new CurveAnimation().LoadXML(text, "tide.xml")).Message);

    [Theory]
    [InlineData("name='position' type='vec2'><key x='1' />", "tide.xml:2: nothing moves by a curve \"position\" of the type \"vec2\". There are pos (vec2), scale, rot and alpha (float).")]
    [InlineData("name='pos'><key x='1' />", "tide.xml:2: nothing moves by a curve \"pos\" of the type \"\". There are pos (vec2), scale, rot and alpha (float).")]
    [InlineData("name='rot' type='float'><key t='0,5' />", "tide.xml:2: the comma in t=\"0,5\" does not count: numbers have a point.")]
    [InlineData("name='alpha' type='float'><key value='1' />", "tide.xml:2: this <key> has no \"value\", only t, v.")]
    [InlineData("name='rot' type='float'><key t='1500' />", "tide.xml:2: t counts seconds, and 1500 are very long.")]
    public void What_moves_nothing_or_at_another_time_is_told(string curve, string told)
    {
        List<string> logged = [];
        Log.Written += entry => logged.Add(entry.Message);
        // Each fragment begins inside the opening tag of the curve and closes that tag itself.
        // Loading has to succeed in spite of the mistake.
        Assert.True(new CurveAnimation().LoadXML($"<animation loop='true'>\n<curve {curve}</curve></animation>", "tide.xml"));
        Step();
        // Exactly one message is expected, so one mistake must not set off a second warning.
        Assert.Equal([told], logged);
    }

    [Fact]
    public void A_cache_keeps_the_animations_that_were_used_last()
    {
        var files = new StoryShelf();
        ResourceProvider.Provider = files;
        files.Write("a", "<animation loop='false' />");
        files.Write("b", "<animation loop='false' />");
        files.Write("other", "<Animation loop='false' />");
        var cache = new CurveAnimationCache();

        Assert.NotNull(cache.Load("a"));
        // The root "Animation" has the wrong case, so nothing usable comes back.
        Assert.Null(cache.Load("other"));
        // Both calls give the very same object, so whoever changed it would change it for other
        // users.
        Assert.Same(cache.Load("a"), cache.Load("a"));
    }

    private static CurveAnimation Read(string text)
    {
        var animation = new CurveAnimation();
        Assert.True(animation.LoadXML(text));
        return animation;
    }
}
