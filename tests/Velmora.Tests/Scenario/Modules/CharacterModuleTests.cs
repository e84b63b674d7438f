using Velmora.Scenario;

namespace Velmora.Tests.Scenario.Modules;

public sealed class CharacterModuleTests : ModuleTest
{
    public CharacterModuleTests()
    {
        LoadStage("""
            <node name="mira">
              <variants name="style" default="coat"><image name="coat" w="20" h="80" /><image name="dress" w="30" h="80" /></variants>
              <variants name="hat" default=""><image name="hat" y="40" w="10" h="10" /></variants>
            </node>
            <image name="orrin" w="40" h="80" />
            <anchor name="left" x="100" y="200" scale="2" aspect0_w="3" aspect0_h="5" aspect1_w="3" aspect1_h="4" aspectOffset1_x="50" />
            """);
        Files.Write("appear", Fade(0, 1));
        Files.Write("leave", Fade(1, 0));
    }

    [Fact]
    public void Characters_enter_change_and_exit()
    {
        Play("""
            @mira enter(dress, x:10, y:20)
            @orrin enter(posID:left)
            () Both are there.
            @mira change_outfit(coat)
            @mira change_parts(hat:hat)
            @mira change_position(y:30)
            @mira to_front
            () Mira has changed.
            @mira enter(coat)
            @orrin exit
            () She begins anew.
            exit_characters
            () Nobody.
            """);
        Assert.Equal(["dress 30 at 10,20", "orrin 80 at 100,200"], Things());
        Tap();
        Assert.Equal(["orrin 80 at 100,200", "coat 20 at 10,30", "hat 10 at 10,70"], Things());
        Tap();
        Assert.Equal(["coat 20 at 0,0"], Things());
        Tap();
        Assert.Empty(Things());
    }

    [Fact]
    public void The_script_waits_for_what_characters_do_one_after_the_other()
    {
        Play("""
            characters_animations(appear, leave)
            @mira enter(coat)
            @mira change_position(100, time:1)
            @orrin enter
            () She appears, then walks, and meanwhile he appears.
            @mira exit
            @orrin exit
            @orrin enter
            () She leaves. He only thought of it.
            """);
        Assert.Equal([("coat", 0, 0.5f), ("orrin", 0, 0.5f)], Walk(0.25f));
        Assert.Equal([("coat", 50, 1), ("orrin", 0, 1)], Walk(0.75f));
        Assert.True(SceneStateManager.Busy());
        Assert.Equal([("coat", 100, 1), ("orrin", 0, 1)], Walk(1));
        Assert.False(SceneStateManager.Busy());

        Tap();
        Assert.Equal([("coat", 100, 0.5f), ("orrin", 0, 0.5f)], Walk(0.25f));
        Assert.Equal([("orrin", 0, 1)], Walk(0.5f));
        Assert.False(SceneStateManager.Busy());
    }

    [Fact]
    public void Who_appears_goes_on_with_what_the_entrance_says()
    {
        Files.Write("drift", """<animation loop="true"><curve name="pos" type="vec2"><key t="0" /><key t="9" x="90" /></curve></animation>""");
        Play("""
            characters_animations(appear, leave)
            @mira enter(coat, anim:drift)
            () She appears, and drifts.
            """);
        Assert.Equal([("coat", 0, 0.5f)], Walk(0.25f));
        Assert.Equal([("coat", 20, 1)], Walk(2.25f));
    }

    [Theory]
    [InlineData("@mira enter(coat)\n@mira animation(leave, count:1)", "@mira enter(coat)")]
    [InlineData("@mira enter(coat)\n@mira animation(leave, count:1)", "@mira enter(coat, anim:rise)")]
    [InlineData("canvas_add(type:mira, style:coat, anim:leave)", "canvas_add(type:mira, anim:rise)")]
    public void Who_has_faded_enters_anew_in_full_sight(string fading, string entering)
    {
        Files.Write("rise", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" y="-9" /><key t="0.5" /></curve></animation>""");
        Play($"{fading}\n() She fades.\n{entering}\n() There she is.");
        Assert.Equal([("coat", 0, 0)], Walk(1));
        Tap();
        Assert.Equal([("coat", 0, 1)], Walk(1));
    }

    [Theory]
    [InlineData("() She comes.\n@mira change_position(100, time:0.5)")]
    [InlineData("wait(0.1)\n@mira change_position(100)")]
    [InlineData("@mira change_position(100)")]
    public void Who_came_along_curves_goes_on_without_them(string going)
    {
        Files.Write("arrive", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="0.5" x="40" /></curve></animation>""");
        Play($"@mira enter(coat, anim:arrive)\n{going}\n() There she is.");
        Walk(1);
        if (Thread.CommandId < Thread.Commands.Count)
            Tap();

        Assert.Equal([("coat", 100, 1)], Walk(2));
    }

    [Fact]
    public void Characters_keep_to_their_places_when_the_window_changes_its_shape()
    {
        Play("""
            @mira enter(coat, x:10)
            @orrin enter(posID:left)
            () The left lies further in on a wide screen.
            """);
        Backend.WindowSize = (750, 1000);
        Assert.Equal(["coat 20 at 85,0", "orrin 80 at 225,200"], Things());
    }

    [Fact]
    public void Who_is_put_at_a_character_stands_there_and_does_not_follow()
    {
        Play("""
            canvas_add(bag, orrin, posID:mira)
            @orrin enter(posID:mira)
            @mira enter(coat, x:50)
            () All in one place.
            @mira change_position(90)
            () She goes on.
            """);
        Assert.Equal(["orrin 40 at 50,0", "orrin 40 at 50,0", "coat 20 at 50,0"], Things());

        Tap();
        Backend.WindowSize = (750, 1000);
        Assert.Equal(["orrin 40 at 125,0", "orrin 40 at 125,0", "coat 20 at 165,0"], Things());
    }

    [Theory]
    [InlineData("@mira exit\n@orrin enter(posID:mira)")]
    [InlineData("@mira exit\n() Nobody is there.\n@orrin enter(posID:mira)")]
    [InlineData("exit_characters\ncanvas_add(bag, orrin, posID:mira)\ncanvas_clear\n() Nothing is there.\n@orrin enter(posID:bag)")]
    [InlineData("canvas_add(bag, orrin, posID:mira)\n@mira exit\n() Only her bag.\ncanvas_remove(bag)\n@orrin enter(posID:bag)")]
    public void Who_takes_the_place_of_somebody_who_has_left_stands_there(string script)
    {
        Play($"@mira enter(coat, posID:left)\n() She is there.\n{script}\n() He takes her place.");
        while (Thread.CommandId < Thread.Commands.Count)
            Tap();

        Assert.Equal(["orrin 80 at 100,200"], Things());
    }

    [Theory]
    [InlineData("exit_characters\n() Another day.")]
    [InlineData("clear")]
    public void Who_is_put_at_somebody_still_to_come_does_not_stand_where_that_one_was_before(string end)
    {
        Play($"@mira enter(coat, x:90)\n() She is there.\n{end}\n@orrin enter(posID:mira)\n@mira enter(coat, x:50)\n() Both.");
        while (Thread.CommandId < Thread.Commands.Count)
            Tap();

        Assert.Equal(["orrin 40 at 50,0", "coat 20 at 50,0"], Things());
    }

    [Fact]
    public void Two_can_change_places()
    {
        Play("@mira enter(coat, x:90)\n() She is there.\n@mira exit\n@orrin enter(posID:mira)\n@mira enter(coat, x:50)\n() He is.");
        Tap();
        Assert.Equal(["orrin 40 at 90,0", "coat 20 at 50,0"], Things().Order(StringComparer.Ordinal).Reverse());
    }

    [Fact]
    public void Who_is_put_at_a_part_of_the_background_stands_there()
    {
        Play("background(mira)\n@orrin enter(posID:background.hat)\n() In front of her head.");
        Assert.Equal(["coat 20 at 0,0", "orrin 40 at 0,40"], Things());
    }

    [Theory]
    [InlineData("canvas_add(bag, mira, x:50, anim:ride)\n() It comes.", "bag.hat", "orrin 40 at 150,40")]
    [InlineData("canvas_add(bag, mira, posID:left)\ncanvas_animation(bag, ride, false)\n() It goes on.", "bag.hat", "orrin 80 at 200,280")]
    [InlineData("@mira enter(coat, x:50)\n@mira animation(ride, count:1)\n() She walks.", "mira", "orrin 40 at 150,0")]
    [InlineData("@mira enter(coat, x:50)\n@mira animation(ride, count:1)\n() She walks.\n@mira exit", "mira", "orrin 40 at 150,0")]
    public void Who_is_put_at_what_curves_have_led_on_stands_where_it_is_seen(string script, string place, string orrin)
    {
        Files.Write("ride", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="1" x="100" /></curve></animation>""");
        Play($"{script}\n@orrin enter(posID:{place})\n() There he is.");
        Draw(2);
        Tap();
        Assert.Contains(orrin, Things());
    }

    [Fact]
    public void Who_is_put_at_a_part_of_what_the_layout_lets_drive_in_stands_where_it_is_seen()
    {
        LoadStage("""
            <node name="ferry"><animation path="ride"><node name="hull" x="-500"><image name="deck" y="30" w="60" h="20" /></node></animation></node>
            <image name="orrin" w="40" h="80" />
            """);
        Files.Write("ride", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="1" x="600" /></curve></animation>""");
        Play("canvas_add(ferry, ferry)\n() It comes.\n@orrin enter(posID:ferry.deck)\n() He is on board.");
        Draw(2);
        Tap();
        Assert.Equal(["deck 60 at 100,30", "orrin 40 at 100,30"], Things());
    }

    [Fact]
    public void Who_has_gone_on_waits_for_nobody()
    {
        Play("@orrin enter(posID:mira)\n@orrin change_position(90)\n@mira enter(coat, x:50)\n() Each alone.");
        Assert.Equal(["orrin 40 at 90,0", "coat 20 at 50,0"], Things());
    }

    [Theory]
    [InlineData("@mira animation(ride, count:1)\n@orrin enter(posID:mira)", "orrin 40 at 50,0")]
    [InlineData("canvas_animation(bag, ride, false)\n@orrin enter(posID:bag)", "orrin 40 at 90,0")]
    public void Who_comes_as_somebody_steps_aside_takes_the_place_that_becomes_free(string script, string orrin)
    {
        Files.Write("ride", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="1" x="100" /></curve></animation>""");
        Play($"@mira enter(coat, x:50)\ncanvas_add(bag, mira, x:90)\n() She is there.\n{script}\n() He is.");
        Tap();
        Draw(2);
        Assert.Contains(orrin, Things());
    }

    [Fact]
    public void Who_is_put_at_a_thing_as_its_own_part_stands_where_the_layout_draws_it()
    {
        LoadStage("""<image name="boat" x="400" y="300" w="60" h="20" /><image name="orrin" w="40" h="80" />""");
        Play("canvas_add(boat, boat)\n() It lies there.\n@orrin enter(posID:boat.boat)\ncamera_move(posID:boat.boat)\n() He is there.");
        Tap();
        Draw(2);
        Assert.Equal(["boat 60 at 300,500", "orrin 40 at 300,500"], Things());
    }

    [Fact]
    public void A_place_of_the_layout_stays_where_it_is_when_something_of_its_name_comes_and_goes()
    {
        Play("""
            @orrin enter(posID:left)
            () He stands there.
            canvas_add(left, orrin, x:50)
            () Something has that name.
            canvas_remove(left)
            () It has gone.
            @mira enter(coat, posID:left)
            () She stands there, too.
            """);
        Tap();
        Assert.Equal(["orrin 80 at 100,200", "orrin 40 at 50,0"], Things());
        Tap();
        Tap();
        Assert.Equal(["orrin 80 at 100,200", "coat 40 at 100,200"], Things());
    }

    [Theory]
    [InlineData("canvas_remove(boat)")]
    [InlineData("clear")]
    public void Where_the_layout_draws_a_thing_is_a_place_also_after_that_has_gone(string end)
    {
        LoadStage("""<image name="boat" x="400" y="300" w="60" h="20" /><image name="orrin" w="40" h="80" />""");
        Play($"canvas_add(boat, boat)\n() It lies there.\n{end}\n() It has gone.\n@orrin enter(posID:boat)\n() He is there.\ncamera_move(posID:boat)\n() Look.");
        Tap();
        Tap();
        Assert.Equal(["orrin 40 at 400,300"], Things());
        Tap();
        Assert.Equal(["orrin 40 at 300,500"], Things());
    }

    [Fact]
    public void Who_goes_on_by_numbers_from_where_the_layout_draws_a_thing_has_full_size_again()
    {
        LoadStage("""<image name="boat" x="400" y="300" scale="0.5" w="60" h="20" /><image name="orrin" w="40" h="80" />""");
        Play("@orrin enter(posID:boat)\n() There.\n@orrin change_position(x:100, y:200)\n() Here.");
        Assert.Equal(["orrin 20 at 400,300"], Things());
        Tap();
        Assert.Equal(["orrin 40 at 100,200"], Things());
    }

    [Theory]
    [InlineData("low", 20)]
    [InlineData("high", 60)]
    public void Who_is_put_at_a_part_stands_where_that_is_in_the_present_look(string pose, int height)
    {
        LoadStage("""
            <node name="mira">
              <variants name="pose" default="low">
                <node name="low"><image name="body" w="20" h="80" /><node name="hand" y="20" /></node>
                <node name="high"><image name="body" w="20" h="80" /><node name="hand" y="60" /></node>
              </variants>
            </node>
            <image name="orrin" w="40" h="80" />
            """);
        Play($"@mira enter(pose:{pose})\n() She is there.\ncanvas_add(bag, orrin, posID:mira.hand)\n() With her bag.");
        Tap();
        Assert.Equal(["body 20 at 0,0", $"orrin 40 at 0,{height}"], Things());
    }

    /// <summary>Lets some time pass in short frames. Places are told in tens.</summary>
    private IEnumerable<(string Name, float X, float Alpha)> Walk(float seconds)
    {
        Steps((int)(seconds / Frame));
        return Draw().Select(item => (item.Name, MathF.Round((item.Area.X + (item.Area.Width / 2)) / 10) * 10, MathF.Round(item.Color.A, 1)));
    }

    private static string Fade(float from, float to) =>
        $"""<animation loop="false"><curve name="alpha" type="float"><key t="0" v="{from}" /><key t="0.5" v="{to}" /></curve></animation>""";
}
