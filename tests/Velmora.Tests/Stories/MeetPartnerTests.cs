using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Tests.Multiplayer;

namespace Velmora.Tests.Stories;

/// <summary>Two begin a story, and each hears where the other one stands.</summary>
public sealed class MeetPartnerTests() : ServedStoryTest("story.place", "{}", """{ "id": 1 }""", ["() One.\n() Two."])
{
    [Fact]
    public void A_place_that_cannot_be_leads_both_to_the_start()
    {
        StartGame();
        ReadTo("Two.");
        EchoPartner partner = EchoPartner.Join(GroupScenarioManager.Instance, Pass);
        partner.Change = value => value with { Text = "-2147483647:" };
        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        GroupScenarioManager.Instance.Client!.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        Reader.WaitUntil(() => GroupScenarioManager.Instance.Client.Room!.Partner!.MatchingSceneState.Value == MatchingSceneState.GotoAvatar);

        List<LogEntry> faults = [];
        Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Exception)
                faults.Add(entry);
        };
        GameManager.Instance.SetPackageName(GameManager.Instance.PackageName, isSolo: false);
        GameManager.Instance.RequestGroupGameStart(plovraId: 1, episodeId: 1, endingId: 0, isResume: true);
        Reader.WaitUntil(() => StoryReader.Line == "One.");
        Assert.Empty(faults);
    }
}
