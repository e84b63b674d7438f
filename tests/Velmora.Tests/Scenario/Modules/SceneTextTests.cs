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
}
