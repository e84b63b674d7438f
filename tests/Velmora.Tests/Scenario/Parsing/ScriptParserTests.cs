using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Parsing;

namespace Velmora.Tests.Scenario.Parsing;

public sealed class ScriptParserTests
{
    [Fact]
    public void Every_keyword_becomes_its_command()
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "Scenario");
        List<ScenarioCommand> commands = ScriptParserV1.Parse(File.ReadAllText(Path.Combine(folder, "Stories", "every-keyword.script")));

        Assert.Equal(
            File.ReadAllText(Path.Combine(folder, "Parsing", "every-keyword.commands")),
            string.Concat(commands.Select(command => $"{command.Id} {Describe(command)}\n")));

        T At<T>(int id) => Assert.IsType<T>(commands[id - 1], exactMatch: false);

        var line = At<TextCommand>(14);
        Assert.Equal(("sefa", "sefa", "left"), (line.Speaker, line.CharacterId, line.Position));

        var choice = At<ChoiceStartCommand>(43);
        Assert.Equal([44, 47, 50], choice.Options.Select(option => option.Id));
        Assert.All(choice.Options, option => Assert.Same(At<ChoiceEndCommand>(53), option.End));
        Assert.Same(choice.End, choice.Options[0].End);
        Assert.True(choice is { UseBackground: true, SaveSelection: true, NoSync: false });
        Assert.Equal("img/choice_lamp", choice.Options[0].AssetName);
        Assert.Equal("CFLG_met_keeper==1", choice.Options[1].FlagName);
        Assert.Same(choice, At<ChoiceRestartCommand>(49).ChoiceStart);

        var puzzle = At<CryptographStartCommand>(55);
        Assert.Same(At<CryptographEndCommand>(62), puzzle.CryptographEnd);
        Assert.Equal(["A", "B", "C", "D"], puzzle.DialLockData);
        Assert.Equal(["D", "A", "B", "C"], puzzle.DialLockCode);
        Assert.Equal("lamp_hint", Assert.Single(puzzle.Hints).Key);
        Assert.Same(puzzle, At<CryptographRestartCommand>(58).CryptographStart);

        var chain = At<ConditionStartCommand>(56);
        Assert.Equal([57, 59], chain.Conditions.Select(branch => branch.Id));
        Assert.All(chain.Conditions, branch => Assert.Same(At<ConditionEndCommand>(61), branch.End));
        Assert.Same(chain.ConditionEnd, chain.Conditions[0].End);
    }

    /// <summary>Published scripts and the saves made with them rely on all of this, sensible or not.</summary>
    [Theory]
    // Comments
    [InlineData("", "")]
    [InlineData("\uFEFFclear // gone\r\n\r\nwait_sync", "CLEAR|WAIT SYNC")]
    [InlineData("/*/ clear /* open", "CLEAR")]
    [InlineData("//* a */* b */clear", "CLEAR")]
    [InlineData("wait(1.5)\nwait(1) // pause (short)\nwait(1,5)", "WAIT 1.5|WAIT 0|WAIT 1")]
    [InlineData("load(http://a/b)\nload // (x)", "load(http://a/b)|load()")]
    // Arguments
    [InlineData("f( a , \"b, c\" ,,\"d\"e, \"f, g", "f( a , \"b, c\" ,,\"d\"e, \"f, g()")]
    [InlineData("f( a , \"b, c\" ,,\"d, \"e\", \"f, g)", "f(a ,b, c,,d, \"e,f, g)")]
    [InlineData("purchase()\npurchase(map)\nset_expression\nset_expression()", "purchase()|PURCHASE map|SET EXPRESSION :")]
    [InlineData("Wait(1)\nhide_text()\ncheck_point", "Wait(1)|hide_text()|CheckPoint key:")]
    // Spoken lines
    [InlineData("( sefa ) Hi\\nyou¥nthere", "sefa : Hi\nyou\nthere")]
    [InlineData("(\"Orr (the elder)\") Aye.", "Orr (the elder): Aye.")]
    [InlineData("(sefa) Read it (\"Tides\" by Orr).\nclear", "CLEAR")]
    [InlineData("()\n{\nA // b\n\n}\n()\n{\nC\n", "NARRATOR:A // b|NARRATOR:|NARRATOR:C|NARRATOR:")]
    [InlineData("popup(Tide, \"content:High\\nor low\")\nchoice\n{\nStay\\nhere\n}", "popup(Tide,content:High\nor low)|CHOICE START|CHOICE : Stay\nhere KEY :|CHOICE END")]
    // Tags
    [InlineData("@anna\n@anna(young) show\n@anna  nod (a)", "@anna(young) show()|@anna  nod(a)")]
    // Blocks
    [InlineData("if(a==1)\n{\nclear\n}\n\nelsewhere\n{\n}\nclear", "CONDITION START|CONDITION : exp:, chara:|CLEAR|CONDITION : exp:1, chara:|CONDITION END|CLEAR")]
    [InlineData("if(exp:a)\nclear\nelse\n{", "CONDITION START|CONDITION : exp:a, chara:|CONDITION END|CLEAR|else()|{()")]
    [InlineData("if(character:b)\n{\n}\n// note\nelse\n{\n}", "CONDITION START|CONDITION : exp:, chara:b|CONDITION END|else()|{()|}()")]
    [InlineData("choice\nA\n}", "A()|}()")]
    [InlineData("choice\n{\n\n// no\nGo @cnd @if( k )!\n@asset Tunnel", "CHOICE START|CHOICE :  KEY :|CHOICE : // no KEY :|CHOICE : Go @cnd ! KEY : k|CHOICE : @asset Tunnel KEY :|CHOICE END")]
    [InlineData("cryptograph_hint\ncryptograph_back\nchoice_restart", "CryptographRestartCommand|CHOICE RESTART")]
    public void Every_line_keeps_its_place_in_the_command_list(string script, string expected) =>
        Assert.Equal(expected, string.Join('|', ScriptParserV1.Parse(script).Select(Describe)));

    [Theory]
    [InlineData("timing_QTE(pointInterval:fast)")]
    [InlineData("timing_QTE(pointInterval:fast, pointInterval:2)")]
    [InlineData("timing_QTE(\"pointInterval:1,5\")")]
    [InlineData("timing_QTE(successAngle:NaN)")]
    [InlineData("reset_expression(choice:1)")]
    [InlineData("choice(timeLimit:ten)\n{\n}")]
    [InlineData("(sefa hello")]
    [InlineData("wait) 1 (")]
    [InlineData("@anna (young)")]
    public void A_line_that_cannot_be_read_fails_the_script_with_its_place(string line)
    {
        string script = $"/* two\nlines */ clear\n{line}\nclear";

        var error = Assert.Throws<ScriptException>(() => ScriptParserV1.Parse(script, "chapter1"));

        Assert.Equal(3, error.Line);
        Assert.StartsWith("chapter1:3: ", error.Message, StringComparison.Ordinal);
    }

    [Fact]
    public void Blocks_nested_out_of_reason_are_refused()
    {
        static string Nested(int depth) => string.Concat(Enumerable.Repeat("if(exp:a)\n{\n", depth));

        Assert.Equal(300, ScriptParserV1.Parse(Nested(100)).Count);
        Assert.Throws<ScriptException>(() => ScriptParserV1.Parse(Nested(100_000)));
    }

    [Fact]
    public void A_restart_belongs_to_the_innermost_open_choice()
    {
        List<ScenarioCommand> commands = ScriptParserV1.Parse("""
            choice
            {
            Outer
            {
            choice
            {
            Inner
            {
            choice_restart
            }
            }
            choice_restart
            }
            }
            """);

        Assert.Equal(
            [commands[2], commands[0]],
            commands.OfType<ChoiceRestartCommand>().Select(restart => restart.ChoiceStart));
    }

    private static string Describe(ScenarioCommand command) =>
        command.ToString()!.Replace($"ID : {command.Id} ", "", StringComparison.Ordinal).TrimEnd();
}
