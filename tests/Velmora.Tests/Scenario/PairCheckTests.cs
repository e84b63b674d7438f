using Velmora.Scenario.Checking;
using Velmora.Scenario.Parsing;

namespace Velmora.Tests.Scenario;

public sealed class PairCheckTests
{
    [Theory]
    [InlineData("if(character:wren)|{|() Alone.|}|else|{|wait_sync|}", 7, "\"wait_sync\"")]
    [InlineData("if(character:wren)|{|choice|{|A|}|}", 3, "\"choice\"")]
    [InlineData("choice(noSync:true)|{|A|{|barrage_QTE(targetCount:9)|}|}", 5, "\"barrage_QTE\"")]
    [InlineData("choice(type:objects)|{|tin|{|game_over(revert:a)|}|}", 5, "\"game_over\"")]
    [InlineData("if(character:wren)|{|if(exp:a==1)|{|timing_QTE(pointInterval:2)|}|}", 5, "\"timing_QTE\"")]
    [InlineData("if(character:wren)|{|cryptograph(\"dial_lock_data:1,2\", \"dial_lock_code:1,1,1,1\")|{|}|}", 3, "\"cryptograph\"")]
    [InlineData("choice|{|A|{|wait_sync|}|}", 5, "SYS_CHOICE_MATCH==1")]
    [InlineData("if(character:wren)|{|set_expression(told = 1)|}|if(exp:told==1)|{|() Both know.|}", 5, "told since line 3")]
    [InlineData("if(character:wren)|{|set_expression(told = 1)|}|if(exp:a==1)|{|wait_sync|}|if(exp:told==1)|{|() Both know.|}", 9, "told since line 3")]
    [InlineData("timing_QTE(pointInterval:2, solo_play:true)|set_expression(won = SYS_QTE_RESULT)|if(exp:won==1)|{|() Both know.|}", 3, "won since line 2")]
    [InlineData("if(character:wren)|{|set_expression(told = 1)|}|set_expression(told++)|if(exp:told==2)|{|() Both know.|}", 6, "told since line 5")]
    [InlineData("choice|{|A|{|set_expression(left = 1)|}|B|}|if(exp:left==1)|{|() Both know.|}", 9, "left since line 5")]
    [InlineData("choice|{|A|{|if(character:wren)|{|choice_restart|}|}|}", 7, "\"choice_restart\"")]
    [InlineData("choice|{|A|{|choice_restart|}|B|}", 5, "who took another option")]
    [InlineData("choice|{|A|{|if(exp:SYS_CHOICE_MATCH==1)|{|() A.|}|else|{|choice_restart|}|}|B|{|() B.|}|}", 11, "who took another option")]
    [InlineData("timing_QTE(pointInterval:2, solo_play:true)|wait_sync|if(exp:SYS_QTE_RESULT==1)|{|wait_sync|}", 3, "SYS_QTE_RESULT of their own")]
    [InlineData("cryptograph(\"dial_lock_data:1,2\", \"dial_lock_code:1,1,1,1\", solo_play:true)|{|}|if(exp:SYS_CRYPTOGRAPH_CORRECT==1)|{|wait_sync|}", 4, "SYS_CRYPTOGRAPH_CORRECT")]
    public void What_would_keep_two_players_apart_is_told_with_its_line(string script, int line, string told)
    {
        string mistake = Assert.Single(Check(script));
        Assert.StartsWith($"chapter.txt:{line}: ", mistake);
        Assert.Contains(told, mistake);
    }

    [Theory]
    [InlineData("if(character:wren)|{|choice(noSync:true)|{|A|}|timing_QTE(pointInterval:2, solo_play:true)|}|wait_sync")]
    [InlineData("choice(ans:wren)|{|A|{|wait_sync|}|}")]
    [InlineData("choice|{|A|{|if(exp:SYS_CHOICE_MATCH==1)|{|wait_sync|}|else|{|choice_restart|}|wait_sync|}|}")]
    [InlineData("choice|{|A|{|set_expression(left = 1)|if(exp:(SYS_CHOICE_MATCH==1)&&(left==1))|{|wait_sync|}|else|{|choice_restart|}|}|B|{|choice_restart|}|}|if(exp:left==1)|{|() Both know.|}")]
    [InlineData("choice|{|A|{|if(exp:SYS_CHOICE_MATCH==0)|{|choice_restart|}|}|B|{|choice_restart|}|}")]
    [InlineData("choice|{|A|{|if(exp:SYS_CHOICE_MATCH==1)|{|choice_restart|}|}|B|}")]
    [InlineData("if(character:wren)|{|set_expression(told = 1)|if(exp:told==1)|{|() She knows.|}|}|wait_sync|if(exp:told==1)|{|() Both know.|}")]
    [InlineData("if(exp:a==1)|{|wait_sync|}")]
    [InlineData("if(character:wren)|{|set_expression(told = 1)|}|if(exp:a==1)|{|wait_sync|}|else|{|wait_sync|}|if(exp:told==1)|{|() Both know.|}")]
    [InlineData("if(character:wren)|{|set_expression(told = 1)|}|set_expression(told = 0)|if(exp:told==1)|{|() Never.|}")]
    [InlineData("choice(noSync:true)|{|A|{|choice_restart|}|}|wait_sync")]
    [InlineData("timing_QTE(pointInterval:2, solo_play:true)|set_expression(won = SYS_QTE_RESULT)|wait_sync|if(exp:won==1)|{|wait_sync|}")]
    [InlineData("cryptograph(\"dial_lock_data:1,2\", \"dial_lock_code:1,1,1,1\", solo_play:true)|{|if(exp:SYS_CRYPTOGRAPH_CORRECT==0)|{|cryptograph_restart|}|}|wait_sync")]
    public void What_both_reach_is_fine(string script) => Assert.Empty(Check(script));

    [Fact]
    public void A_story_for_one_needs_no_partner() =>
        Assert.Empty(PairCheck.FindMistakes("chapter.txt", ScriptParserV1.Parse("choice\n{\nA\n{\ngame_over()\n}\n}", "chapter.txt")));

    private static IReadOnlyList<string> Check(string script) =>
        PairCheck.FindMistakes("chapter.txt", ScriptParserV1.Parse($"{script.Replace('|', '\n')}\nwait_sync", "chapter.txt"));
}
