using System.Numerics;
using Velmora.UI.Endings;
using Velmora.UI.Title;

namespace Velmora.Tests.Stories;

/// <summary>Who has read a story begins it again, from its title or from within.</summary>
public sealed class BeginAgainTests : ServedStoryTest
{
    private const string Start =
        """
        if(exp:EFLG_met==1)
        {
        () As if we had met.
        }
        () One.
        """;

    private const string End =
        """
        set_expression(CFLG_ending = 2)
        () Two.
        """;

    public BeginAgainTests()
        : base(
            "story.again",
            "{}",
            """
            {
              "id": 79,
              "endings": [{ "id": 1, "title": "Gone" }, { "id": 2, "title": "Stayed", "chapter": 1, "flags": { "EFLG_met": 1 } }]
            }
            """,
            [Start, End])
    {
    }

    [Fact]
    public void The_flags_of_an_ending_that_was_opened_end_with_its_play()
    {
        StartGame();
        Reader.GoOnUntil(() => Scenes.Find<TitlePageWindow>() is not null);
        Reader.Press("Start");
        Reader.Press("EndingList");
        Reader.WaitUntil(() => FindEnding() is not null);
        Tap(FindEnding()!.Value);
        ReadTo("As if we had met.");

        Reader.Press("Menu");
        Reader.Press("Restart");
        Reader.Press("ok");
        Reader.WaitUntil(() => StoryReader.Line.Length == 0);
        Assert.Equal("One.", Reader.ReadLine());

        static Vector2? FindEnding() => StoryReader.Find(Scenes.FindAll<EndingListItem>().ElementAtOrDefault(1)?.Button);
    }
}
