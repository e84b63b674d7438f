using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Stage;

namespace Velmora.Tests.Stage;

public sealed class StageTests : StageTest
{
    [Fact]
    public void Cameras_draw_their_layers_and_objects_lie_before_those_that_came_earlier()
    {
        LoadStage("""
            <node name="room">
              <image name="lamp" layer="front" w="10" h="10" />
              <image name="wall" layer="back" w="600" h="1000" />
              <image name="table" layer="middle" w="100" h="50" />
            </node>
            <image name="mira" layer="middle" w="20" h="80" />
            <image name="orrin" layer="middle" w="20" h="80" />
            """);
        CanvasManager.AddObject("room", "room");
        CanvasManager.AddObject("mira", "mira");
        CanvasManager.AddObject("orrin", "orrin");
        Assert.Equal(["wall", "table", "mira", "orrin", "lamp"], Names());

        CanvasManager.Reorder("orrin", "mira");
        Assert.Equal(["wall", "table", "orrin", "mira", "lamp"], Names());

        CanvasManager.Reorder("mira", null);
        Assert.Equal(["wall", "mira", "table", "orrin", "lamp"], Names());
    }

    [Fact]
    public void Layers_follow_the_camera_as_far_as_their_influence_says()
    {
        LoadStage("""
            <image name="sky" layer="back" x="300" y="500" w="100" h="100" />
            <image name="hero" layer="middle" x="300" y="500" w="100" h="100" />
            """);
        CanvasManager.AddObject("sky", "sky");
        CanvasManager.AddObject("hero", "hero");
        CanvasManager.CameraPos = new(40, 20);
        CanvasManager.CameraScale = 3;

        Assert.Equal(
            [("sky", new Rect(480, 890, 200, 200)), ("hero", new Rect(710, 1330, 300, 300))],
            Places());
    }

    [Fact]
    public void An_object_stays_when_it_is_added_again_from_the_same_node_and_is_replaced_from_another()
    {
        LoadStage("""
            <image name="office" w="10" h="10" />
            <image name="coat" w="20" h="20" />
            <image name="orrin" w="30" h="30" />
            """);
        CanvasManager.AddObject("mira", "office");
        CanvasManager.SetPos("mira", 100, 200);
        CanvasManager.AddObject("orrin", "orrin");

        Assert.True(CanvasManager.AddObject("mira", "office"));
        Assert.Equal([("office", new Rect(95, 195, 10, 10)), ("orrin", new Rect(-15, -15, 30, 30))], Places());

        Assert.True(CanvasManager.AddObject("mira", "coat"));
        Assert.Equal([("orrin", new Rect(-15, -15, 30, 30)), ("coat", new Rect(-10, -10, 20, 20))], Places());

        Assert.False(CanvasManager.AddObject("mira", "nothing"));
        Assert.Equal(["orrin"], Names());
    }

    [Fact]
    public void A_removed_object_is_gone_at_once_and_can_come_back_in_the_same_step()
    {
        LoadStage("<image name='mira' w='10' h='10' /><image name='orrin' w='10' h='10' />");
        CanvasManager.AddObject("mira", "mira");
        CanvasManager.AddObject("orrin", "orrin");

        Assert.True(CanvasManager.RemoveObject("mira"));
        Assert.False(CanvasManager.RemoveObject("mira"));
        Assert.False(CanvasManager.SetPos("mira", 1, 1));
        Assert.Equal(["orrin"], Names());

        CanvasManager.RemoveObject("orrin");
        CanvasManager.AddObject("orrin", "orrin");
        Assert.Equal(["orrin"], Names());
    }

    [Fact]
    public void Objects_stand_at_places_of_the_layout_and_at_parts_of_others()
    {
        LoadStage("""
            <anchor name="pos_left" x="100" y="10" scale="0.5" aspect0_w="3" aspect0_h="5" aspectOffset0_y="7" aspectScale0="1.2" aspect1_w="9" aspect1_h="19.5" />
            <node name="pos_right" x="500" y="20" layer="back" />
            <node name="stand" x="10" scale="1"><node name="shelf"><node name="top" x="5" y="5" /></node></node>
            <image name="hero" w="10" h="10" />
            """);
        CanvasManager.AddObject("hero", "hero");

        CanvasManager.SetPos("hero", "pos_left");
        Assert.Equal(("pos_left", new Vector2(100, 17), 0.6f), Answer("hero") with { Name = CanvasManager.GetPosName("hero") });

        CanvasManager.SwapLocationObjectIdList = ["hero"];
        CanvasManager.SetPos("hero", "pos_left");
        Assert.Equal(("pos_right", new Vector2(500, 20), 1f), Answer("hero") with { Name = CanvasManager.GetPosName("hero") });
        CanvasManager.SwapLocationObjectIdList = [];
        Assert.Equal(0.5f, CanvasManager.GetObjectPosScale("pos_right").Influence);

        CanvasManager.AddObject("table", "stand");
        CanvasManager.SetPos("table", 100, 0, 2);
        Assert.Equal((null, new Vector2(130, 10), 2f), Answer("table.top"));
        Assert.Equal((null, Vector2.Zero, 1f), Answer("nowhere"));

        static (string? Name, Vector2 Pos, float Scale) Answer(string id)
        {
            CanvasManager.ObjectPosScale place = CanvasManager.GetObjectPosScale(id);
            return (place.Name, place.Pos, place.Scale);
        }
    }

    [Fact]
    public void A_new_layout_leaves_nothing_of_the_old_one()
    {
        LoadStage("<image name='hero' w='10' h='10' />");
        CanvasManager.AddObject("hero", "hero");
        CanvasManager.CameraPos = new(5, 5);

        Files.Write("small.xml", "<canvas w='0' h='10'><layer name='middle' camera='character' /></canvas>");
        Assert.False(CanvasManager.Load("small.xml"));
        Assert.Empty(Draw());
        Assert.Equal((Vector2.Zero, 0), (CanvasManager.CameraPos, CanvasManager.Width));

        LoadStage("<image name='hero' w='10' h='10' />");
        Assert.Empty(Draw());
    }

    [Fact]
    public void Another_story_can_have_other_files_of_the_same_names()
    {
        for (int length = 1; length <= 2; length++)
        {
            Files.Write("move.xml", $"<animation loop='false'><curve name='pos' type='vec2'><key x='{length}' /></curve></animation>");
            LoadStage("<animation name='hero' path='move.xml'><image w='10' h='10' /></animation>");
            CanvasManager.AddObject("hero", "hero");
            Assert.Equal(length - 5, Draw().Single().Area.X);
        }
    }

    [Fact]
    public void The_topmost_opaque_picture_under_the_pointer_is_hit()
    {
        LoadStage("""
            <image name="low" layer="middle" x="100" y="100" w="50" h="50" />
            <node name="high"><image name="face" layer="middle" x="110" y="100" w="50" h="50" visible="false" /></node>
            <image name="far" layer="back" x="100" y="100" w="500" h="500" />
            """);
        foreach (string name in new[] { "low", "high", "far" })
            CanvasManager.AddObject(name, name);

        // What the layout leaves invisible is there to be tapped.
        Assert.Equal("high", HitAt(100, 100));
        Assert.Equal("low", HitAt(80, 100));
        Assert.Equal("far", HitAt(30, 100));

        CanvasManager.ShowObject("high", isShown: false, "face");
        Assert.Equal("low", HitAt(100, 100));

        Assert.Null(HitAt(600, 100));
        Assert.Equal(new Vector2(30, 40), CanvasManager.ScreenToCanvas(30, 40));

        string? HitAt(int x, int y)
        {
            Backend.Next.Pointer = new(x, y);
            Step();
            return CanvasManager.HitTest();
        }
    }

    [Fact]
    public void A_stage_that_goes_on_by_itself_takes_no_new_memory()
    {
        Files.Write("sway.xml", "<animation loop='true'><curve name='rot' type='float'><key v='1' /><key t='3' v='5' /></curve></animation>");
        LoadStage("""
            <node name="sea">
              <scroll speedx="0.1"><image w="600" h="400" /></scroll>
              <breath heightmap="map.png"><image w="600" h="400" /></breath>
              <sequence times="9;9"><image w="9" h="9" /><image w="9" h="9" /></sequence>
              <animation path="sway.xml"><image w="9" h="9" /></animation>
            </node>
            """);
        CanvasManager.AddObject("sea", "sea");
        Steps(100);

        long before = GC.GetAllocatedBytesForCurrentThread();
        Steps(100);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1000);
    }

    private IEnumerable<(string Name, Rect Area)> Places() => Draw().Select(shown => (shown.Name, shown.Area));

    private IEnumerable<string> Names() => Draw().Select(shown => shown.Name);
}
