/*
 * Checks how objects on the stage move, either towards a target in a given time or along curves
 * from a file, and when the callbacks of those who wait are called. The constructor loads a
 * layout, writes two curve files and puts the hero on the stage, so each test starts from there.
 * Time passes only through Draw, Step and AreaOf, and every call moves it on. Callbacks add a word
 * to one shared list, whose content and order the tests compare.
 */
using Velmora.Engine.Drawing;
using Velmora.Stage;

namespace Velmora.Tests.Stage;

/// <summary>How objects move, and when those who wait for them go on.</summary>
public sealed class MovementTests : StageTest
{
    /// <summary>
    /// Holds the words in the order of the calls, so a callback that comes twice or too early shows
    /// up.
    /// </summary>
    private readonly List<string> ended = [];

    public MovementTests()
    {
        LoadStage("""
            <image name="hero" w="10" h="10" />
            <node name="boat">
              <animation path="heave.xml"><sequence times="9;9"><image name="hull" x="100" w="10" h="10" a="0.5" /><image name="wreck" w="10" h="10" /></sequence></animation>
              <image name="flag" w="10" h="10" />
            </node>
            """);
        Files.Write("heave.xml", """
            <animation loop="true">
              <curve name="pos" type="vec2"><key t="0" /><key t="1" y="-20" /></curve>
              <curve name="alpha" type="float"><key t="0" v="1" /><key t="1" v="0.5" /></curve>
            </animation>
            """);
        Files.Write("jump.xml", """
            <animation loop="false">
              <curve name="pos" type="vec2"><key t="0" /><key t="0.5" y="40" /><key t="1" y="30" /></curve>
              <curve name="scale" type="float"><key t="0" v="1" /><key t="1" v="2" /></curve>
            </animation>
            """);
        CanvasManager.AddObject("hero", "hero");
    }

    [Fact]
    public void A_timed_move_ends_exactly_at_its_target()
    {
        CanvasManager.SetPos("hero", 0, 100, 1);
        CanvasManager.SetPos("hero", 100, 100, 4, 1, End("there"));
        // Positions are the middle of the picture: 10 wide at x = 0 begins at -5.
        Assert.Equal(new Rect(-5, 95, 10, 10), AreaOf("hero"));

        // In the middle of the time the size has doubled once, and has to do so once more.
        Assert.Equal(new Rect(40, 90, 20, 20), AreaOf("hero", 0.5f));
        Assert.Equal(new Rect(80, 80, 40, 40), AreaOf("hero", 0.5f));
        Assert.Empty(ended);

        // The target is reached in the frame before, but the callback comes with the next one, so
        // that the final picture has been drawn once.
        Assert.Equal(new Rect(80, 80, 40, 40), AreaOf("hero", 0.125f));
        Assert.Equal(["there"], ended);
    }

    [Fact]
    public void The_stage_keeps_time_with_frames_that_last_no_whole_milliseconds()
    {
        CanvasManager.SetPos("hero", 600, 0, 1, 1, End("there"));
        // A frame is 16.67 milliseconds. Rounded to 17, the second would be over after 59 frames
        // and the callback too early; cut to 16, 61 frames would make 976 and it would be too
        // late.
        for (int i = 0; i < 60; i++)
            Step(1f / 60);

        Assert.Empty(ended);
        Step(1f / 60);
        Assert.Equal(["there"], ended);
    }

    [Fact]
    public void A_size_of_nothing_is_reached_and_left_again()
    {
        // Sizes grow by factors, and no factor leads to zero or away from it, so both directions
        // need care.
        CanvasManager.SetPos("hero", 0, 0, 0, 0.5f, null);
        Draw(0.25f);
        Assert.Equal(0, AreaOf("hero", 0.3f).Width);

        CanvasManager.SetPos("hero", 0, 0, 2, 0.5f, null);
        Draw(0.25f);
        Assert.Equal(20, AreaOf("hero", 0.3f).Width);
    }

    [Fact]
    public void Whoever_waits_goes_on_once_whatever_ends_a_movement()
    {
        CanvasManager.SetPos("hero", 9, 9, 1, 5, End("replaced"));
        CanvasManager.SetPos("hero", 8, 8, 1, 5, End("placed"));
        // A new movement ends the old one at once, without any time passing.
        Assert.Equal(["replaced"], ended);

        CanvasManager.SetPos("hero", 7, 7);
        Assert.Equal(["replaced", "placed"], ended);

        CanvasManager.SetPos("hero", 6, 6, 1, 5, End("finished"));
        // Finishing puts the hero at its target of 6, 6 instead of leaving it on the way.
        CanvasManager.FinishAnimations();
        Assert.Equal(new Rect(1, 1, 10, 10), AreaOf("hero"));

        CanvasManager.SetPos("hero", 9, 9, 1, 5, End("removed"));
        CanvasManager.RemoveObject("hero");
        // The hero is gone by now, and whoever waits for an absent object is still let go. The
        // exception is a movement asked to play 0 times, which has no end to wait for.
        CanvasManager.SetPos("hero", 9, 9, 1, 5, End("missing"));
        CanvasManager.SetAnim("hero", "jump.xml", 1, 0, End("missing too"));
        CanvasManager.SetAnim("hero", "jump.xml", 0, 0, End("never"));
        // Six seconds are longer than any of the movements, so a callback left over would come
        // now.
        Draw(6);
        Assert.Equal(["replaced", "placed", "finished", "removed", "missing", "missing too"], ended);
    }

    [Fact]
    public void Curves_lead_an_object_from_where_it_stands_and_leave_it_at_their_end()
    {
        CanvasManager.SetPos("hero", 100, 100);
        CanvasManager.SetAnim("hero", "jump.xml", 1, 0, End("landed"));
        // Curves add to the place of the object: halfway, y is 100 + 40 and the size 1.5, so 15
        // wide around 100, 140.
        Assert.Equal(new Rect(92.5f, 132.5f, 15, 15), AreaOf("hero", 0.5f));

        // Placing the object anew moves the base below the curves and does not stop them.
        CanvasManager.SetPos("hero", 200, 100);
        Assert.Equal(new Rect(192.5f, 132.5f, 15, 15), AreaOf("hero"));

        // At the end the last keys stay in force: 30 up and twice the size.
        Assert.Equal(new Rect(190, 120, 20, 20), AreaOf("hero", 0.6f));
        Assert.Empty(ended);
        Draw(0.1f);
        Assert.Equal(["landed"], ended);
    }

    [Theory]
    [InlineData("")]
    [InlineData("jump.xml")]
    public void A_movement_without_an_end_leaves_no_trace_when_something_takes_its_place(string next)
    {
        CanvasManager.SetPos("hero", 100, 100);
        CanvasManager.SetAnim("hero", "heave.xml", 0, 0, null);
        Draw(0.7f);

        CanvasManager.SetAnim("hero", next, 0, 0, null);
        Shown hero = Draw().Single();
        // After 0.7 seconds the heave had lowered the hero by 14 and its alpha to 0.65. The jump
        // has no alpha curve, so a value left behind would show here.
        Assert.Equal((new Rect(95, 95, 10, 10), 1), (hero.Area, hero.Color.A));
    }

    [Fact]
    public void Nobody_waits_for_curves_that_are_missing_damaged_or_without_an_end()
    {
        Files.Write("damaged.xml", "<animation loop='false'><curve");
        foreach (string name in new[] { "missing.xml", "damaged.xml", "heave.xml" })
            CanvasManager.SetAnim("hero", name, 1, 0, End(name));

        // No time has passed, so all three were called at once. The heave loops by its own file,
        // and asking for one pass does not give it an end.
        Assert.Equal(["missing.xml", "damaged.xml", "heave.xml"], ended);
    }

    [Fact]
    public void Nodes_of_the_layout_move_on_their_own_and_fade_with_the_whole_object()
    {
        CanvasManager.AddObject("boat", "boat");
        CanvasManager.SetColor("boat", 1, 1, 1, 0.5f);
        List<Shown> drawn = Draw(0.5f);

        Assert.Equal(new Rect(95, -15, 10, 10), drawn.Single(shown => shown.Name == "hull").Area);
        // Halfway, the heave gives -10 and an alpha of 0.75. That is multiplied by the hull's own
        // 0.5 and the 0.5 of the whole boat.
        Assert.Equal(0.5f * 0.5f * 0.75f, drawn.Single(shown => shown.Name == "hull").Color.A);
        // The flag stands outside the animation, so only the colour of the boat reaches it.
        Assert.Equal(0.5f, drawn.Single(shown => shown.Name == "flag").Color.A);
    }

    [Fact]
    public void What_the_camera_comes_near_to_fades()
    {
        LoadStage("<cameraalpha name='mist' scaleFrom='1' scaleAlphaFrom='1' scaleTo='3' scaleAlphaTo='0'><image name='fog' w='10' h='10' a='0' /></cameraalpha>");
        CanvasManager.AddObject("mist", "mist");
        CanvasManager.CameraScale = 2.5f;

        // A scale of 2.5 is three quarters of the way from 1 to 3, which leaves 0.25. The image's
        // own alpha of 0 is replaced, not multiplied, or nothing would be seen.
        Assert.Equal(0.25f, Draw().Single().Color.A);
    }

    private Action End(string what) => () => ended.Add(what);

    /// <summary>
    /// Draws a frame and so lets the given seconds pass; with 0 it looks without moving time.
    /// Single fails if the name is drawn twice or not at all.
    /// </summary>
    private Rect AreaOf(string name, float seconds = 0) => Draw(seconds).Single(shown => shown.Name == name).Area;
}
