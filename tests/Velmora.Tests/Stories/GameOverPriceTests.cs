using Velmora.UI.Dialogs;
using Velmora.UI.Game.Screens;

namespace Velmora.Tests.Stories;

/// <summary>A story that is lost goes on for a price.</summary>
public sealed class GameOverPriceTests : ServedStoryTest
{
    public GameOverPriceTests()
        : base(
            "story.lost",
            """{ "start": { "tickets": 5 } }""",
            """{ "id": 83, "prices": { "continue": { "tickets": 1 }, "skip": { "tickets": 2 } } }""",
            ["() One.\ncheck_point(pier)\n() Two.\nif(exp:fallen==0)\n{\nset_expression(fallen = 1)\ngame_over(revert:pier, skip:hill)\n}\ncheck_point(hill)\n() Three."])
    {
    }

    [Theory]
    [InlineData("Continue", "4")]
    [InlineData("Skip", "3")]
    public void It_is_paid_once_also_when_the_game_ends_before_it_has_the_answer(string way, string ticketsLeft)
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<GameOverPageWindow>() is { Panel.IsActive: true });
        PayUnanswered(way, ticketsLeft);
        StartGame();
        ReadTo("Three.");
        Assert.Equal(ticketsLeft, Read("select tickets from accounts"));
    }

    [Fact]
    public void What_was_paid_is_not_asked_for_again_when_the_server_was_away_meanwhile()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<GameOverPageWindow>() is { Panel.IsActive: true });
        PayUnanswered("Continue", "4");
        Server.Kill();
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<GameOverPageWindow>() is { Panel.IsActive: true }, "Read on");
        Reader.Press("Skip");
        Reader.WaitUntil(() => Scenes.Find<ModalMessage>() is not null);
        RestartServer();
        ReadTo("Three.");
        Assert.Equal("4", Read("select tickets from accounts"));
    }

    /// <summary>Stops the game between the payment and the answer.</summary>
    private void PayUnanswered(string way, string ticketsLeft)
    {
        PressWhileServerHangs(way);
        Server.Thaw();
        Patience.WaitUntil(() => Read("select tickets from accounts") == ticketsLeft);
    }
}
