/*
 * Puts the test's own game and an echoing partner into one room at the title and checks how the
 * game takes the partner's absence. The constructor sets up scenes, game and room before the
 * playback controller. Each test then changes only the partner's side, runs frames, and looks at
 * the dialogs or the scene.
 */
using Velmora.Core.Constants;
using Velmora.Engine.Tests;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Values;

namespace Velmora.Tests.Multiplayer;

/// <summary>What becomes of a story for two when one of them is away.</summary>
public sealed class AbsentPartnerTests : EngineTest
{
    private readonly EchoPartner partner;
    private readonly FakeDialogs dialogs;

    public AbsentPartnerTests()
    {
        dialogs = new FakeDialogs();
        var content = new ContentFolder();
        content.Write("Scenes/TitleScene.xml", "<Scene />");
        content.Write("Scenes/MatchingScene.xml", "<Scene />");
        GlobalSceneManager.StartScene = SceneNames.Title;
        Make<GlobalSceneManager>();
        Make<GameManager>().IsSolo = false;
        partner = EchoPartner.Join(Make<GroupScenarioManager>(), () => Step());
        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoTitle);
        Steps(60);
        Make<GroupScenarioPlaybackController>();
    }

    [Theory]
    [InlineData(50, null)]
    [InlineData(70, "KVS24_SESSION_ALERT1_DESC")]
    [InlineData(1900, "KVS31_DLG_11_DESC")]
    public void After_a_minute_the_player_may_leave_and_after_half_an_hour_the_story_ends(int seconds, string? expected)
    {
        partner.Client.RoomClient.Disconnect();
        // Each step counts as a second: 70 lies past the first minute, 1900 past the 1800 seconds
        // of half an hour. By then the earlier message may have been shown too, so only the last
        // is compared.
        for (int second = 0; second < seconds; second++)
            Step(1);

        Assert.Equal(expected, dialogs.Messages.LastOrDefault());
    }

    [Fact]
    public void A_partner_who_leaves_for_good_ends_the_story()
    {
        partner.Client.Room!.RoomProperties.IsMatchingEnd.SetValue(true);
        Steps(60);

        Assert.Equal(["KVS31_DLG_9_DESC"], dialogs.Messages);
    }

    [Fact]
    public void Whoever_has_started_the_game_again_is_met_in_the_lobby()
    {
        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.None);
        Steps(60);

        // Only the scene goes back; the room has to be kept.
        Assert.Equal(SceneNames.Matching, GlobalSceneManager.Instance.CurrentScene);
        Assert.True(GroupScenarioManager.Instance.IsJoinedRoom);
    }
}
