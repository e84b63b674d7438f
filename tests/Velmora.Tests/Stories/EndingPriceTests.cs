using System.Numerics;
using Velmora.Core.Constants.Server;
using Velmora.Engine.UI;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>Somebody who is reading looks into the list of endings, where each has its price.</summary>
public sealed class EndingPriceTests : ServedStoryTest
{
    public EndingPriceTests()
        : base(
            "story.ends",
            """{ "start": { "rubies": 10, "tickets": 5 } }""",
            """{ "id": 82, "prices": {}, "endings": [{ "id": 1, "title": "Gone", "flags": { "EFLG_gone": 1 } }, { "id": 2, "title": "Stayed", "rubies": 7 }] }""",
            ["() One.\n() Two.\nif(exp:EFLG_gone==1)\n{\n() Gone.\n}"])
    {
    }

    [Fact]
    public void Each_is_named_before_it_is_paid_and_paid_once()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        ReadTo("Two.");
        GameManager.Instance.BackToHome();

        Reader.Press("Later");
        Reader.Press("EndingList");
        Choose(0);
        ReadQuestion("It costs a ticket.");
        Reader.Press("cancel");
        Choose(1);
        ReadQuestion("It costs 7 rubies.");

        // The server takes the rubies, and hears of nothing after that.
        PressWhileServerHangs("ok");
        AppUrlConstants.GameServer = "http://127.0.0.1:1";
        Server.Thaw();
        ReadQuestion("The game server isn’t answering.");
        Reader.Press("cancel");
        RestartServer();
        Steps(30);
        Reader.Press("Back");
        Reader.Press("EndingList");
        Reader.WaitUntil(() => Find(1) is not null);
        Assert.False(Item(1)!.TicketPrice!.IsActive);

        Choose(1);
        ReadTo("One.");
        Assert.Equal("3, 5", Read("select rubies || ', ' || tickets from accounts"));
    }

    [Fact]
    public void One_that_was_just_paid_begins_though_the_game_ends()
    {
        PayUnanswered();
        StartGame();
        ReadTo("One.");
        ReadTo("Gone.");
        Assert.Equal("4", Read("select tickets from accounts"));
    }

    [Fact]
    public void One_that_was_just_paid_begins_without_a_message_though_the_server_is_gone()
    {
        PayUnanswered();
        AppUrlConstants.GameServer = "http://127.0.0.1:1";
        Reader.WaitUntil(() => StoryReader.Line == "One.");
        Assert.Null(Scenes.Find<ModalMessage>());
    }

    private static EndingListItem? Item(int place) => Scenes.FindAll<EndingListItem>().ElementAtOrDefault(place);

    private static Vector2? Find(int place) => StoryReader.Find(Item(place)?.Button);

    /// <summary>Reads the story, and then orders the way to an ending. The server begins it, and the game has not heard of that yet.</summary>
    private void PayUnanswered()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Reader.Press("EndingList");
        Reader.WaitUntil(() => Find(0) is not null);
        Server.Freeze();
        Choose(0);
        Steps(64);
        Server.Thaw();
        Patience.WaitUntil(() => Read("select tickets from accounts") == "4");
    }

    private void Choose(int place)
    {
        Reader.WaitUntil(() => Find(place) is not null);
        Tap(Find(place)!.Value);
    }

    private void ReadQuestion(string text) => Reader.WaitUntil(() => Scenes.FindAll<Label>().Any(label => label.Text.Contains(text)));
}
