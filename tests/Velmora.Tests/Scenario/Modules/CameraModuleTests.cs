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

    [Fact]
    public void When_somebody_leaves_whom_the_camera_follows_the_whole_stage_is_seen()
    {
        LoadStage("""<node name="bit" layer="middle"><image w="10" h="10" /></node>""");
        Play("@bit enter(x:200, y:300)\ncamera_move(posID:bit)\n() Here.\n@bit exit\n() Gone.");
        Assert.Equal((new Vector2(-100, -200), 1), View());

        Tap();
        Draw(2);
        Assert.Equal((Vector2.Zero, 1), View());
    }

    private static (Vector2 Position, float Scale) View() => (CanvasManager.CameraPos, CanvasManager.CameraScale);
}
