using Velmora.Core.Constants;
using Velmora.Multiplayer;
using Velmora.Tests.Multiplayer;
using Velmora.UI.Endings;

namespace Velmora.Tests.Stories;

/// <summary>The partner has started the game again while the player looks at how the story ended.</summary>
public sealed class EndWithoutPartnerTests() : ServedStoryTest(
    "story.end", "{}", """{ "id": 1, "endings": [{ "id": 1, "title": "Home" }] }""", ["() One."])
{
    [Fact]
    public void An_ending_can_be_read_before_the_partner_is_met_again()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<EndingRankPageWindow>()?.Title?.Text == "Home");
        EchoPartner.Join(GroupScenarioManager.Instance, Pass);
        GameManager.Instance.SetPackageName(GameManager.Instance.PackageName, isSolo: false);
        Steps(100);
        Assert.NotNull(Scenes.Find<EndingRankPageWindow>());

        Reader.GoOnUntil(() => GlobalSceneManager.Instance.CurrentScene == SceneNames.Matching);
    }
}
