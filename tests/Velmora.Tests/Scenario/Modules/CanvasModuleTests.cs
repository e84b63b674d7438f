using Velmora.Scenario;

namespace Velmora.Tests.Scenario.Modules;

public sealed class CanvasModuleTests : ModuleTest
{
    private const string Layout = """
        <node name="boat"><variants name="lantern" default="dark"><image name="dark" w="20" h="10" /><image name="lit" w="20" h="10" /></variants></node>
        <image name="crate" w="10" h="10" />
        <anchor name="quay" x="100" y="200" scale="3" />
        """;

    [Fact]
    public void Things_come_change_their_looks_and_order_and_go()
    {
        LoadStage(Layout);
        Play("""
            canvas_add(type:crate)
            canvas_add(small, boat, 50, 60, 2)
            canvas_add(large, boat, posID:quay, lantern:lit)
            canvas_add(gone)
            () All there.
            canvas_reorder(large, crate)
            canvas_set_var(small, lantern:lit)
            canvas_add(small, boat, 70)
            () The crate comes forward.
            canvas_add(small, crate)
            canvas_remove(crate)
            canvas_set_var(large, lantern:dark)
            () A boat becomes a crate in its place.
            canvas_clear
            () Nothing.
            """);
        Assert.Equal(["crate 10 at 0,0", "dark 40 at 50,60", "lit 60 at 100,200"], Things());
        Tap();
        Assert.Equal(["lit 20 at 70,0", "lit 60 at 100,200", "crate 10 at 0,0"], Things());
        Tap();
        Assert.Equal(["crate 10 at 0,0", "dark 60 at 100,200"], Things());
        Tap();
        Assert.Empty(Things());
    }

    [Fact]
    public void A_place_may_have_a_path_for_its_name()
    {
        LoadStage(Layout + """<anchor name="quay/far" x="50" y="60" />""");
        Play("canvas_add(crate, crate, posID:quay/far)\n() There.");
        Assert.Equal(["crate 10 at 50,60"], Things());
    }

    [Theory]
    [InlineData("crate, small", "crate small large")]
    [InlineData("large, nobody", "large small crate")]
    [InlineData("nobody, small", "crate large small")]
    [InlineData("large", "small crate large")]
    [InlineData("back:large, front:small", "large crate small")]
    public void Of_two_things_the_one_that_is_there_changes_its_place(string arguments, string order)
    {
        LoadStage(Layout);
        Play($"""
            canvas_add(small, boat, 1)
            canvas_add(crate, crate, 2)
            canvas_add(large, boat, 3)
            canvas_reorder({arguments})
            () There.
            """);
        string[] names = ["small", "crate", "large"];
        Assert.Equal(order.Split(' '), Things().Select(thing => names[thing.Split(' ')[^1][0] - '1']));
    }

    [Fact]
    public void Things_fade_while_the_script_waits()
    {
        LoadStage(Layout);
        Play("""
            canvas_add(crate, crate, fade:true)
            canvas_add(boat, boat)
            () Comes.
            canvas_remove(crate, true)
            () Goes.
            """);
        Assert.Equal(0.5f, Alpha("crate", 0.1f), 1);
        Assert.True(SceneStateManager.Busy());
        Assert.Equal(1, Alpha("crate", 0.125f));

        Tap();
        Assert.Equal(0.5f, Alpha("crate", 0.1f), 1);
        Thread.Force();
        Assert.False(SceneStateManager.Busy());
        Assert.Equal(["dark 20 at 0,0"], Things());
    }

    [Fact]
    public void A_scene_that_is_built_anew_keeps_the_order_of_all_and_the_end_of_what_they_did()
    {
        LoadStage(Layout);
        Files.Write("drift", "<animation loop='false'><curve name='pos' type='vec2'><key t='0' /><key t='1' x='50' /></curve></animation>");
        Play("""
            canvas_add(boat, boat)
            @crate enter
            canvas_add(before, boat)
            canvas_animation(before, drift, false)
            () The boat drifts before the crate.
            """);
        Draw(1.5f);
        string[] things = [.. Things()];
        Assert.Equal(["dark 20 at 0,0", "crate 10 at 0,0", "dark 20 at 50,0"], things);

        SceneStateManager.ReapplyState(Thread.Engine);
        Assert.Equal(things, Things());
    }

    [Fact]
    public void What_a_thing_did_once_it_does_again_when_it_is_asked_to()
    {
        LoadStage(Layout);
        Files.Write("drift", "<animation loop='false'><curve name='pos' type='vec2'><key t='0' /><key t='1' x='50' /></curve></animation>");
        Play("""
            canvas_add(boat, boat, 10)
            canvas_animation(boat, drift, false)
            () The boat drifts.
            canvas_animation(boat, drift, false)
            () And again.
            """);
        Draw(1.5f);
        Assert.Equal(["dark 20 at 60,0"], Things());

        Tap();
        Assert.Equal(["dark 20 at 10,0"], Things());
        Draw(1.5f);
        Assert.Equal(["dark 20 at 60,0"], Things());
    }

    [Fact]
    public void A_thing_that_left_and_came_again_stands_in_front_also_in_a_restored_scene()
    {
        const string Script = """
            canvas_add(boat, boat)
            @crate enter
            () The crate stands in front.
            canvas_remove(boat)
            () The boat leaves.
            canvas_add(boat, boat)
            () Now the boat does.
            """;
        LoadStage(Layout);
        Play(Script);
        Tap();
        Tap();
        string[] things = [.. Things()];
        Assert.Equal(["crate 10 at 0,0", "dark 20 at 0,0"], things);

        ComeBack(Script, Layout);
        Assert.Equal(things, Things());
    }

    private float Alpha(string name, float seconds) => Draw(seconds).Single(item => item.Name == name).Color.A;
}
