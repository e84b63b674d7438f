using System.Numerics;
using Velmora.Stage;

namespace Velmora.Tests.Scenario.Modules;

public sealed class CameraModuleTests : ModuleTest
{
    [Fact]
    public void The_camera_jumps_moves_and_follows()
    {
        LoadStage("""
            <anchor name="window" x="400" y="700" scale="2" />
            <image name="boat" x="300" y="500" w="10" h="10" />
            """);
        Play("""
            canvas_add(boat, boat, 300, 500)
            camera_move(100, 50, 2)
            () At once.
            camera_move(0, 0, 8, 2, ease:linear)
            () Ever nearer.
            camera_move(posID:boat)
            () To the boat.
            camera_move(time:1)
            () Home.
            """);
        Assert.Equal((new Vector2(200, 100), 2), View());

        // Halfway the size has doubled once, and has to do so once more.
        Tap();
        Draw(1);
        Assert.Equal((new Vector2(200, 100), 4), View());
        Draw(2);
        Assert.Equal((Vector2.Zero, 8), View());

        Tap();
        Assert.Equal((Vector2.Zero, 1), View());
        CanvasManager.SetPos("boat", 320, 480, 1);
        Step();
        Assert.Equal((new Vector2(20, -20), 1), View());

        Tap();
        Thread.Force();
        Assert.Equal((Vector2.Zero, 1), View());
    }

    [Fact]
    public void One_camera_at_a_time_carries_the_effect_of_the_script()
    {
        LoadStage("");
        Play("""
            camera_effect(background, sepia)
            () One.
            camera_effect(character, gray)
            () Another.
            camera_effect(overall, gray)
            () None that the stage has.
            """);
        Assert.Equal(["Background Sepia"], Effects());
        Tap();
        Assert.Equal(["Character Greyscale"], Effects());
        Tap();
        Assert.Empty(Effects());
    }

    [Theory]
    [InlineData("@bit enter(x:200, y:300)", "@bit exit")]
    [InlineData("@bit enter(x:200, y:300)", "exit_characters")]
    [InlineData("characters_animations(disappear:leave)\n@bit enter(x:200, y:300)", "@bit exit")]
    [InlineData("canvas_add(type:bit, x:200, y:300)", "canvas_remove(bit, true)")]
    [InlineData("canvas_add(type:bit, x:200, y:300)", "canvas_clear")]
    public void When_somebody_leaves_whom_the_camera_follows_the_whole_stage_is_seen(string coming, string leaving)
    {
        const string Layout = """<node name="bit" layer="middle" y="40"><image w="10" h="10" /></node>""";
        string script = $"{coming}\ncamera_move(posID:bit)\n() Here.\n{leaving}\n() Gone.";
        Files.Write("leave", "<animation><curve name='alpha' type='float'><key t='0' v='1' /><key t='0.5' v='0' /></curve></animation>");
        LoadStage(Layout);
        Play(script);
        Assert.Equal((new Vector2(-100, -200), 1), View());

        Tap();
        Draw(2);
        Assert.Equal((Vector2.Zero, 1), View());

        ComeBack(script, Layout);
        Draw(2);
        Assert.Equal((Vector2.Zero, 1), View());
    }

    [Fact]
    public void From_whoever_leaves_the_camera_sets_out_to_its_next_place()
    {
        LoadStage("""<image name="bit" w="10" h="10" />""");
        Play("@bit enter(x:200, y:300)\ncamera_move(posID:bit)\n() Here.\n@bit exit\ncamera_move(time:1)\n() Home.");
        Tap();
        Draw(0.5f);
        Assert.Equal((new Vector2(-50, -100), 1), View());
    }

    [Fact]
    public void The_camera_looks_at_a_corner_of_the_stage_where_one_is_meant()
    {
        LoadStage("""<anchor name="corner" /><image name="boat" w="10" h="10" />""");
        Play("camera_move(posID:corner)\n() A place.\ncamera_move(posID:boat)\n() No boat yet.\ncanvas_add(type:boat)\n() A boat.");
        Assert.Equal((new Vector2(-300, -500), 1), View());
        Tap();
        Assert.Equal((Vector2.Zero, 1), View());
        Tap();
        Step();
        Assert.Equal((new Vector2(-300, -500), 1), View());
    }

    private static (Vector2 Position, float Scale) View() => (CanvasManager.CameraPos, CanvasManager.CameraScale);
}
