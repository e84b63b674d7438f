using Velmora.Engine.UI;
using Velmora.Server.Transport;
using Velmora.UI.Game.Screens;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>The server comes back in the very moment in which somebody who reads without it goes on.</summary>
public sealed class ServerBackTests : ServedStoryTest
{
    public ServerBackTests()
        : base(
            "story.back",
            """{ "start": { "tickets": 5 } }""",
            """{ "id": 80, "prices": { "continue": { "tickets": 1 } } }""",
            ["check_point(pier)\n() One.\nchoice\n{\nFall\n{\ngame_over(revert:pier)\n}\nWalk\n}\n() One ends.", "() Two.\n() Two ends."])
    {
    }

    private static ServerState State => NetworkManager.Instance.State;

    /// <summary>The present page is on its way out.</summary>
    private static bool IsLeaving => GlobalSceneManager.IsCurtainClosing || (GameManager.Instance.IsInGame && Scenes.Find<TitlePageWindow>() is not null);

    [Theory]
    [InlineData(false, "Continue")]
    [InlineData(false, "BeginAgain", "ok")]
    [InlineData(true, "Menu", "Restart", "ok")]
    public void What_is_read_then_has_its_price(bool isInStory, params string[] way)
    {
        ReadWithoutServer(isInStory);
        ComeBackDuring(way);
        ReadTo("Two.");
        Assert.Equal("4", Read("select tickets from accounts"));
    }

    [Fact]
    public void Who_begins_again_gets_to_the_title_when_it_is_gone_at_once()
    {
        ReadWithoutServer(isInStory: true);
        ComeBackDuring(["Menu", "Restart", "ok"]);
        Server.Kill();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        ReadTo("One.", "Read on");
    }

    [Fact]
    public void Who_cannot_pay_for_the_next_chapter_is_told_so_and_comes_back_to_it()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<GameClearUI>() is { WayOn.SceneObject.IsActive: true, Price.SceneObject.IsActive: true });
        Server.Kill();
        Reader.Press("WayOn");
        Reader.WaitUntil(() => Scenes.FindAll<Label>().Any(label => label.Text.Contains("This costs something")));
        Reader.Press("cancel");
        Reader.WaitUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        RestartServer();
        ReadTo("Two.");
        Assert.Equal("4", Read("select tickets from accounts"));
    }

    [Fact]
    public void A_game_over_that_came_without_it_has_its_price_too()
    {
        ReadWithoutServer(isInStory: true);
        Reader.Taste = 0;
        Reader.GoOnUntil(() => Scenes.Find<GameOverPageWindow>() is { Panel.IsActive: true });
        RestartServer();
        Reader.WaitUntil(() => Scenes.Find<GameOverPageWindow>()!.ContinuePrice!.SceneObject.IsActive);

        // Who was about to press sees the price first.
        Reader.Press("Continue");
        Steps(64);
        Assert.Equal("5", Read("select tickets from accounts"));
        Reader.Press("Continue");
        Reader.WaitUntil(() => Scenes.Find<GameOverPageWindow>() is null);
        ReadTo("One.");
        Assert.Equal("4", Read("select tickets from accounts"));
    }

    private void ReadWithoutServer(bool isInStory)
    {
        StartGame();
        ReadTo("One.");
        Server.Kill();
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null, "Read on");
        if (isInStory)
            ReadTo("One.");
    }

    /// <summary>Presses these buttons. While the curtain closes behind the last one, the server comes back.</summary>
    private void ComeBackDuring(string[] way)
    {
        RestartServer();
        Reader.WaitUntil(() => State is ServerState.ComingBack);
        Server.Freeze();
        Array.ForEach(way, Reader.Press);
        StepUntil(() => IsLeaving);
        Server.Thaw();
        Patience.WaitUntil(() => State is ServerState.SignedIn, () => Step(0.0001f));
        Assert.True(IsLeaving);
    }
}
