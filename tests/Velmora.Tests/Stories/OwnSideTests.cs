using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Server;
using Velmora.Tests.Multiplayer;
using Velmora.UI.Game.Text;

namespace Velmora.Tests.Stories;

/// <summary>Two who read together sit on the same side, each in their own game.</summary>
public sealed class OwnSideTests() : ServedStoryTest(
    "story.sides", "{}", """{ "id": 1 }""", ["(Wren)(@wren)(left)\n{\nHello.\n}\n(Finn)(@finn)(right)\n{\nMe too.\n}"], "wren", "finn")
{
    [Theory]
    [InlineData("wren", "Hello.")]
    [InlineData("finn", "Me too.")]
    public void The_player_speaks_from_the_left(string figure, string ownLine)
    {
        StartGame();
        ReadTo("Hello.");
        EchoPartner partner = EchoPartner.Join(GroupScenarioManager.Instance, Pass);
        partner.Client.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        GroupScenarioManager.Instance.Client!.LocalPlayer!.MatchingSceneState.Set(MatchingSceneState.GotoAvatar);
        Reader.WaitUntil(() => GroupScenarioManager.Instance.Client.Room!.Partner!.MatchingSceneState.Value == MatchingSceneState.GotoAvatar);
        GameManager game = GameManager.Instance;
        game.SetPackageName(game.PackageName, isSolo: false);
        ServerAnswer chosen = ApiManager.Instance.RequestAvaterChoice(game.GroupScenarioIdentity, plovraId: 1, new(), new(figure, "style_0"));
        Reader.WaitUntil(() => chosen.IsAccepted);

        game.RequestGroupGameStart(plovraId: 1, episodeId: 1, endingId: 0, isResume: true);
        ReadTo("Me too.");

        float side = Scenes.FindAll<GameTextScrollerItemUI>().First(line => line.GetContext() == ownLine).Body!.AnchoredPosition.X;
        Assert.True(side < 0, $"{ownLine} stands at {side}.");
    }
}
