using Velmora.Scenario;

namespace Velmora.Tests.Scenario.Modules;

public sealed class BackgroundModuleTests : ModuleTest
{
    private const string Layout = """
        <node name="pier" layer="back">
          <variants name="sky" default="day"><image name="day" w="600" h="1000" /><image name="night" w="600" h="1000" /></variants>
        </node>
        <image name="kitchen" layer="back" w="600" h="1000" />
        <image name="bird" layer="back" w="10" h="10" />
        """;

    [Fact]
    public void A_background_comes_at_once_or_through_black_and_lies_behind_everything()
    {
        LoadStage(Layout);
        Play("""
            canvas_add(bird, bird)
            background(pier)
            background_set_var(sky, night)
            () At once.
            background_fade_time(1)
            background(kitchen)
            () Through black.
            background(pier)
            background(pier)
            background_set_var(sky, day)
            () And back.
            background
            () To nothing.
            """);
        Assert.Equal([("night", 1), ("bird", 1)], Lights());

        Tap();
        Assert.Equal([("night", 0.5f), ("bird", 1)], Lights(0.25f));
        Assert.Equal([("kitchen", 0.5f), ("bird", 1)], Lights(0.5f));
        Assert.Equal([("kitchen", 1), ("bird", 1)], Lights(0.5f));

        Tap();
        Assert.Equal([("day", 1), ("bird", 1)], Lights(1.25f));

        Tap();
        Assert.Equal([("bird", 1)], Lights(1.25f));
    }

    [Fact]
    public void Who_walks_while_the_background_changes_is_seen_all_the_way()
    {
        LoadStage(Layout);
        Play("background(pier)\n@bird enter\n() Here.\nbackground_fade_time(4)\nbackground(kitchen)\n@bird change_position(100, time:4)\n() On the way.");
        Tap();
        Assert.Equal([("day", 0.5f), ("bird", 0.5f)], Lights(1));
        Assert.Equal([("kitchen", 0.5f), ("bird", 0.5f)], Lights(2));
    }

    [Fact]
    public void A_change_that_is_under_way_is_over_when_the_script_starts_anew()
    {
        LoadStage(Layout);
        Play("""
            background(pier)
            () Here.
            background_fade_time(4)
            background(kitchen)
            () There.
            """);
        Tap();
        Assert.True(SceneStateManager.Busy());

        Thread.Force();
        Assert.False(SceneStateManager.Busy());
        Assert.Equal([("kitchen", 1)], Lights());
    }

    [Fact]
    public void The_camera_that_draws_backgrounds_takes_an_effect()
    {
        LoadStage(Layout);
        Play("""
            background_effect(Sepia)
            () As in a memory.
            background_effect(green)
            () There is no such effect.
            background_effect
            () Now.
            """);
        Assert.Equal(["Background Sepia"], Effects());
        Tap();
        Assert.Equal(["Background Sepia"], Effects());
        Tap();
        Assert.Empty(Effects());
    }

    private List<(string Name, float Light)> Lights(float seconds = 0) =>
        [.. Draw(seconds).Select(item => (item.Name, MathF.Round(item.Color.R, 1)))];
}
