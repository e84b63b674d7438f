using System.Numerics;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Endings;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>Somebody orders the way to an ending in the middle of the story, and game or server are gone before the answer.</summary>
public sealed class EndingOrderTests : ServedStoryTest
{
    private const string Rules = """
        { "id": 83, "prices": {}, "endings": [
            { "id": 1, "title": "A", "chapter": 1, "flags": { "EFLG_way": 1 } },
            { "id": 2, "title": "B", "chapter": 2, "flags": { "EFLG_way": 2 }, "rubies": 4 },
            { "id": 3, "title": "C", "flags": { "EFLG_way": 3 }, "rubies": 4 }] }
        """;

    public EndingOrderTests()
        : base("story.order", """{ "start": { "rubies": 10, "tickets": 9 } }""", Rules, [Chapter(1), Chapter(2), Chapter(3)])
    {
    }

    private string Purse => Read("select rubies || ', ' || tickets from accounts");

    [Theory]
    [InlineData(0, "Way 1.", "10, 5")]
    [InlineData(1, "Way 2.", "6, 6")]
    [InlineData(2, "Way 3.", "6, 6")]
    [InlineData(1, "Way 2.", "10, 9", true)]
    public void It_begins_though_the_game_ends(int ending, string line, string left, bool isFree = false)
    {
        if (isFree)
            File.WriteAllText(Path.Combine(Folder, "story.order.json"), Rules.Replace("\"prices\": {},", ""));

        ReadToTitle();
        OrderUnanswered(ending);

        StartGame();
        ReadTo(line);
        Assert.Equal(left, Purse);
    }

    [Fact]
    public void Nobody_loses_a_place_for_an_order_that_the_server_has_not_heard()
    {
        ReadToTitle();
        Choose(0);
        Reader.Press("ok");
        ReadTo("There 1.");
        OpenList();
        Order(0);
        RestartServer();

        StartGame();
        Assert.Equal("There 1.", Reader.ReadLine());
        Assert.Equal("10, 5", Purse);

        // The way that is gone already was another one.
        OpenList();
        Choose(0);
        Reader.Press("ok");
        ReadTo("Way 1.");
        Assert.Equal("10, 4", Purse);
    }

    [Theory]
    [InlineData("Continue", "There 2.")]
    [InlineData("BeginAgain", "Here 1.")]
    public void Whoever_gives_it_up_pays_nothing_though_the_server_begins_it(string wayOn, string line)
    {
        ReadToTitle();
        OrderAndGiveUp(0);
        Reader.Press("Back");
        Reader.Press(wayOn);
        ReadTo(line);
        Assert.Equal("10, 6", Purse);

        StartGame();
        Assert.Equal(line, Reader.ReadLine());
        Assert.Equal("10, 6", Purse);
    }

    [Theory]
    [InlineData(0, "Way 1.", "10, 5")]
    [InlineData(1, "Way 2.", "6, 6")]
    public void Whoever_gives_it_up_and_orders_again_pays_once(int ending, string line, string left)
    {
        ReadToTitle();
        OrderAndGiveUp(0);
        Reader.Press("Back");
        Reader.Press("EndingList");
        Reader.WaitUntil(() => Find(0) is not null);
        Assert.False(Item(0)!.TicketPrice!.IsActive);

        Choose(ending);
        Reader.Press("ok");
        ReadTo(line);
        Assert.Equal(left, Purse);
    }

    [Fact]
    public void Whoever_reads_on_without_the_server_stays_there()
    {
        ReadToTitle();
        OrderUnanswered(0);
        Server.Kill();
        StartGame();
        ReadTo("There 2.", "Read on");

        RestartServer();
        StartGame();
        Assert.Equal("There 2.", Reader.ReadLine());
        Assert.Equal("10, 6", Purse);
    }

    [Fact]
    public void Behind_the_end_it_begins_as_it_should_though_another_one_was_ordered_since()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Reader.Press("EndingList");
        Reader.WaitUntil(() => Find(0) is not null && Read("select is_ending_new from records") == "0");
        AskAndGiveUp(() => Choose(0));
        WaitUntilHeard();
        Server.Freeze();
        Choose(1);
        Steps(64);
        RestartServer();

        StartGame();
        Assert.Equal("Way 1.", Reader.ReadLine());
    }

    private static EndingListItem? Item(int ending) => Scenes.FindAll<EndingListItem>().ElementAtOrDefault(ending);

    private static Vector2? Find(int ending) => StoryReader.Find(Item(ending)?.Button);

    private static string Chapter(int number) => $$"""
        if(exp:EFLG_way=={{number}})
        {
        () Way {{number}}.
        }
        () Here {{number}}.
        () There {{number}}.
        """;

    /// <summary>Reads the story to its end, then once more into its second chapter, and opens the list of endings.</summary>
    private void ReadToTitle()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        ReadTo("There 2.");
        OpenList();
    }

    private void OpenList()
    {
        GameManager.Instance.BackToHome();
        Reader.WaitUntil(() => IsThere("Later") || IsThere("EndingList"));
        if (IsThere("Later"))
            Reader.Press("Later");

        Reader.Press("EndingList");

        static bool IsThere(string name) => StoryReader.Find(Scenes.FindAll<Button>().FirstOrDefault(button => button.Name == name)) is not null;
    }

    private void Choose(int ending)
    {
        Reader.WaitUntil(() => Find(ending) is not null);
        Tap(Find(ending)!.Value);
    }

    /// <summary>Orders the way to an ending from a server that says nothing.</summary>
    private void Order(int ending)
    {
        Choose(ending);
        PressWhileServerHangs("ok");
    }

    /// <summary>Orders it from one that begins it when the game has ended.</summary>
    private void OrderUnanswered(int ending)
    {
        Order(ending);
        Server.Thaw();
        WaitUntilHeard();
    }

    /// <summary>Does not wait for the way to an ending, which the server begins all the same.</summary>
    private void OrderAndGiveUp(int ending)
    {
        Choose(ending);
        AskAndGiveUp(() => Reader.Press("ok"));
        WaitUntilHeard();
    }

    private void WaitUntilHeard() => Patience.WaitUntil(() => Read("select round from records") == "1");
}
