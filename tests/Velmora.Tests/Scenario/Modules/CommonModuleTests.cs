using System.Text.Json.Nodes;
using Velmora.Data.User;
using Velmora.Services;
using Velmora.Services.Analytics;

namespace Velmora.Tests.Scenario.Modules;

public sealed class CommonModuleTests : ModuleTest
{
    [Fact]
    public void Marks_of_the_script_reach_the_statistics_and_choices_only_when_the_player_made_them()
    {
        GameManager.Instance.LoadedSaveData = GameManager.LoadSaveDataCreateIfMissing(1, 1, GameManager.DEFAULT_SAVE_SLOT);
        GameManager.Instance.LoadedSaveData.CommandId = 1;
        UserDataManager.Instance.UserLocal.IsChoiced = true;

        Play("""
            metrics
            metrics(finished)
            metrics(choice, lamp)
            metrics(choice, boat)
            unlock_achievement(first_light)
            wait(1)
            """);
        JsonArray recorded = JsonNode.Parse(AnalyticsRecorder.BuildUploadJson())!["list"]!.AsArray();
        Assert.Equal(["finished = ", "choice = lamp"], recorded.Select(record => $"{record!["key"]} = {record["value"]}"));
        Assert.Equal("boat", ServerLogContext.SelectId);
    }

    [Fact]
    public void Who_comes_back_to_the_story_is_not_said_to_choose_again_what_was_chosen_before()
    {
        UserSaveData save = GameManager.LoadSaveDataCreateIfMissing(1, 1, GameManager.DEFAULT_SAVE_SLOT);
        GameManager.Instance.LoadedSaveData = save;
        save.CommandId = 3;
        UserDataManager.Instance.UserLocal.IsChoiced = true;

        Play("""
            metrics(choice, lamp)
            () The lamp burns.
            () Here the player left.
            metrics(choice, boat)
            wait(1)
            """);
        Assert.Null(ServerLogContext.SelectId);

        Tap();
        JsonArray recorded = JsonNode.Parse(AnalyticsRecorder.BuildUploadJson())!["list"]!.AsArray();
        Assert.Equal(["boat"], recorded.Select(record => $"{record!["value"]}"));
    }
}
