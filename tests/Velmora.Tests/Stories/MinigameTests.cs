using Velmora.UI.Game;

namespace Velmora.Tests.Stories;

/// <summary>Locks and challenges in a story that is left and taken up again.</summary>
public sealed class MinigameTests : PlayTest
{
    private const string Script = """
        () Before.
        cryptograph("dial_lock_data:A,B,C", "dial_lock_code:A,A,B,A")
        {
        if(exp:SYS_CRYPTOGRAPH_CORRECT==1)
        {
        () Open.
        }
        if(exp:SYS_CRYPTOGRAPH_CORRECT==0)
        {
        () Wrong.
        cryptograph_back
        }
        }
        timing_QTE(pointInterval:1, successRange:90, successAngle:0)
        barrage_QTE(targetCount:3, timeLimit:5)
        if(exp:SYS_QTE_RESULT==1)
        {
        () Won.
        }
        """;

    [Fact]
    public void An_open_lock_waits_for_who_comes_back_and_a_solved_one_stays_solved()
    {
        WriteStory(Script);
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains("(dial)"));
        LeaveAndReturn();
        Reader.ReadUntil(() => Reader.Read.Contains("(lock)"));
        Steps(200);
        LeaveAndReturn();
        Reader.ReadUntil(() => Reader.Read.Contains(": Won."));

        Assert.Equal([": Before.", ": Open.", ": Won."], Reader.Read.Where(read => read.StartsWith(':')).Distinct());
        Assert.Single(Reader.Read, "(lock)");
    }

    [Fact]
    public void A_wrong_answer_stays_given_and_the_lock_shut()
    {
        WriteStory(Script);
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Before."));
        Reader.Press("Ok");
        Steps(200);
        LeaveAndReturn();
        Reader.ReadUntil(() => Reader.Read.Contains(": Open."));

        Assert.Equal([": Before.", ": Wrong.", ": Open."], Reader.Read.Where(read => read.StartsWith(':')));
    }

    [Theory]
    [InlineData(true, "clear")]
    [InlineData(true, "hide_text")]
    [InlineData(false, "hide_ui")]
    public void Who_is_asked_finds_the_menu_where_the_story_does_not_hide_it(bool isThere, string before)
    {
        Files["pier.png"] = PlayableStory.Dot;
        WriteStory($"{before}\nchoice\n{{\nGo\n}}\n{before}\ncanvas_add(buoy, pier, 414, 736)\nchoice(type:objects)\n{{\nbuoy\n}}");
        OpenTitle();
        Reader.Press("Begin");
        foreach (int question in new[] { 2, 7 })
        {
            Reader.ReadUntil(() => GameManager.Instance.ActiveThread?.CommandId == question);
            Steps(30);
            Assert.Equal(isThere, GameUIManager.Instance.GameUI!.Visible);
        }
    }

    private void LeaveAndReturn()
    {
        Reader.Press("Menu");
        Reader.Press("Leave");
        Reader.Press("ok");
        Reader.Press("Continue");
    }
}
