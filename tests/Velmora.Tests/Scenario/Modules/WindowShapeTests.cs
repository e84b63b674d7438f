namespace Velmora.Tests.Scenario.Modules;

/// <summary>Whatever has happened to the window, the stage looks as if the story had been opened in it like that.</summary>
public sealed class WindowShapeTests : ModuleTest
{
    private const string Layout = """
        <image name="boat" w="20" h="10" />
        <node name="crate"><image name="crate" w="10" h="10" /><node name="lid" y="5" /></node>
        <anchor name="quay" x="100" y="200" scale="3" aspect0_w="3" aspect0_h="5" aspect1_w="3" aspect1_h="4" aspectOffset1_x="50" aspectScale1="0.5" />
        <anchor name="pier" x="500" y="200" aspect0_w="3" aspect0_h="5" aspect1_w="3" aspect1_h="4" aspectOffset1_x="-60" />
        """;

    private static readonly (int, int) Upright = (600, 1000);
    private static readonly (int, int) Wide = (750, 1000);

    private static readonly (int, int)[] Shapes = [Wide, Upright];

    public WindowShapeTests()
    {
        Files.Write("rise", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="1" y="50" /></curve></animation>""");
        Files.Write("turn", """<animation loop="false"><curve name="rot" type="float"><key t="0" v="0" /><key t="1" v="90" /></curve></animation>""");
        Files.Write("grow", """<animation loop="false"><curve name="scale" type="float"><key t="0" v="1" /><key t="1" v="2" /></curve></animation>""");
    }

    [Theory]
    [InlineData("@crate enter(posID:quay)\n() There.")]
    [InlineData("@crate enter(posID:quay)\n() There.\n@crate animation(rise, count:1)\n() On.\n@crate animation(grow, count:1)\n() Nearer.")]
    [InlineData("@boat enter(posID:quay, anim:turn)\n() On end.\n@boat animation(rise, count:1)\n() Higher.\n@boat change_position(posID:pier)\n() There, too.")]
    [InlineData("canvas_add(boat, boat, posID:quay)\n() There.\ncanvas_animation(boat, rise, false)\n() On.")]
    [InlineData("@crate enter(posID:quay)\n() There.\n@crate change_position(posID:pier, time:2)\n() Over there.")]
    [InlineData("@crate enter(posID:quay)\n() There.\n@crate change_position(x:300, time:2)\n() In between.")]
    [InlineData("@crate enter(posID:quay)\ncanvas_add(boat, boat, posID:crate)\n() Both.\n@crate exit\n() One.")]
    [InlineData("@crate enter(posID:quay)\ncanvas_add(boat, boat, posID:crate.lid)\n() Both.")]
    [InlineData("canvas_add(boat, boat, posID:crate)\n@crate enter(posID:quay)\n() Both.\n@crate change_position(posID:pier)\n() Each alone.")]
    [InlineData("canvas_add(boat, boat, posID:crate.lid)\n@crate enter(posID:quay)\n() Both.\n@crate change_position(posID:pier)\n() Each alone.")]
    [InlineData("@crate enter(posID:quay)\n@crate animation(rise, count:1)\n() There.\ncanvas_add(boat, boat, posID:crate.lid)\n() Both.")]
    [InlineData("@crate enter(posID:quay)\ncamera_move(posID:crate, time:2)\n() Near.")]
    public void The_stage_fits_the_window_that_it_is_seen_in(string script)
    {
        LoadStage(Layout);
        Play(script);
        int lines = script.Split("() ").Length - 1;
        for (int line = 1; line <= lines; line++)
        {
            // In the middle of whatever moves.
            Draw(0.4f);
            Backend.WindowSize = Wide;
            Draw(0.4f);
            Backend.WindowSize = Upright;
            Draw(3);
            if (line < lines)
                Tap();
        }

        string[][] left = [.. Shapes.Select(Look)];
        foreach (((int, int) shape, string[] expected) in Shapes.Zip(left))
        {
            Backend.WindowSize = shape;
            ComeBack(script, Layout);
            Draw(3);
            Assert.Equal(expected, Things());
        }
    }

    [Fact]
    public void Whoever_is_on_the_way_to_a_place_arrives_there_without_a_jump()
    {
        LoadStage(Layout);
        Play("@crate enter(posID:quay)\n() There.\n@crate change_position(posID:pier, time:1)\n() Over there.");
        Tap();
        Draw(0.5f);
        Backend.WindowSize = Wide;
        float nearlyThere = Assert.Single(Draw(0.49f)).Area.X;
        Assert.Equal(Assert.Single(Draw(1)).Area.X, nearlyThere, tolerance: 10);
    }

    private string[] Look((int, int) shape)
    {
        Backend.WindowSize = shape;
        return [.. Things()];
    }
}
