using System.Text.Json.Nodes;
using Velmora.Scenario;
using Velmora.Scenario.Modules;

namespace Velmora.Tests.Scenario.Modules;

public sealed class SceneTextTests : ModuleTest
{
    [Fact]
    public void A_scene_can_be_written_as_text_and_read_back()
    {
        Play("""
            background_fade_time(1)
            background(pier)
            background_set_var(sky, night)
            background_set_var(moon)
            camera_move(posID:quay, time:2, ease:inback)
            camera_effect(background, sepia)
            canvas_add(boat, rowboat, 10, -20.5, 0.9, lantern:lit)
            canvas_animation(boat, drift, false)
            characters_animations(appear, leave)
            @mira enter(coat)
            @mira change_position(30, time:0.25, animation:walk)
            @mira speak(lips, 0.5)
            @orrin enter
            @orrin exit
            bgm(storm)
            voice(hello)
            flash(1, 0.5, 0)
            fadeout
            quake(1, v, 2)
            """);
        Assert.True(Thread.IsEnd);

        string text = SceneStateManager.GetState().ToJson();
        var copy = new SceneState();
        copy.FromJson(text);
        Assert.True(JsonNode.DeepEquals(JsonNode.Parse(text), JsonNode.Parse(copy.ToJson())), $"{text}\n{copy.ToJson()}");
        Assert.Contains("""{"$type":"move","placement":{"posID":null,"x":30""", text);
    }

    [Fact]
    public void Whoever_is_in_a_scene_of_an_older_game_keeps_a_place_that_others_can_take()
    {
        Play("""
            @mira enter(x:100, y:300, scale:0.7)
            canvas_add(boat, rowboat, 10, 20)
            """);
        JsonNode scene = JsonNode.Parse(SceneStateManager.GetState().ToJson())!;
        Assert.True(scene["permanent"]!.AsObject().Remove("places"));

        var kept = new SceneState();
        kept.FromJson(scene.ToJsonString());
        StagePlaces.Complete(kept);

        Assert.Equivalent(SceneStateManager.GetState().GetPermanent<StagePlaces>(), kept.GetPermanent<StagePlaces>(), strict: true);
    }

    [Theory]
    [InlineData("@mira enter(posID:quay)", "bag 80 at 100,260", "mira.hand", false)]
    [InlineData("@mira enter(posID:quay)", "bag 80 at 100,260", "quay\nmira.hand", true)]
    [InlineData("canvas_add(mira, mira, posID:quay)\ncanvas_animation(mira, ride, false)", "bag 80 at 300,260", "mira.hand", false)]
    public void Whoever_an_older_game_has_kept_at_a_part_is_seen_there_again(string mira, string bag, string place, bool hasPlaces)
    {
        LoadStage("""
            <node name="mira"><image name="coat" w="20" h="80" /><node name="hand" y="30" /></node>
            <image name="bag" w="40" h="30" />
            <anchor name="quay" x="100" y="200" scale="2" />
            """);
        Files.Write("ride", """<animation loop="false"><curve name="pos" type="vec2"><key t="0" /><key t="1" x="200" /></curve></animation>""");
        Play($"{mira}\ncanvas_add(bag, bag, posID:mira.hand)\n() She holds it.");
        Draw(2);
        string[] left = [.. Things()];
        Assert.Contains(bag, left);

        JsonNode scene = JsonNode.Parse(SceneStateManager.GetState().ToJson())!;
        scene["permanent"]!["canvas"]!["objects"]!["entries"]!.AsArray()[^1]!["Value"]!["placement"]!["posID"] = place;
        if (!hasPlaces)
            Assert.True(scene["permanent"]!.AsObject().Remove("places"));

        SceneStateManager.ResetState();
        SceneStateManager.ApplyState(Thread.Engine);
        Assert.Empty(Things());

        SceneStateManager.GetState().FromJson(scene.ToJsonString());
        StagePlaces.Complete(SceneStateManager.GetState());
        SceneStateManager.ApplyState(Thread.Engine);
        Assert.Equal(left, Things());
    }
}
