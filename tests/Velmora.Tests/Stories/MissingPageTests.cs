namespace Velmora.Tests.Stories;

/// <summary>Stories may ask for pages that the game does not have yet.</summary>
public sealed class MissingPageTests : PlayTest
{
    [Fact]
    public void After_a_game_over_the_story_goes_on_from_the_last_check_point()
    {
        WriteStory("() One.\ncheck_point(pier)\n() Two.\nif(exp:fallen==0)\n{\nset_expression(fallen = 1)\ngame_over(revert:pier)\n}\n() Three.");
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Three."));

        Assert.Equal([": One.", ": Two.", "(dialog)", ": Two.", ": Three."], Reader.Read);
    }

    [Fact]
    public void Locks_and_challenges_count_as_won()
    {
        WriteStory("""
            cryptograph("dial_lock_data:A,B", "dial_lock_code:B,A")
            {
            if(exp:SYS_CRYPTOGRAPH_CORRECT==0)
            {
            cryptograph_restart
            }
            }
            timing_QTE(pointInterval:1, successRange:1, successAngle:1)
            if(exp:SYS_QTE_RESULT==1)
            {
            () Won.
            }
            """);
        OpenTitle();
        Reader.Press("Begin");
        Reader.ReadUntil(() => Reader.Read.Contains(": Won."));

        Assert.Contains(Logged, message => message.Contains("no page for a dial lock"));
    }
}
