using Velmora.Data.Stories;

namespace Velmora.Tests.Data.Stories;

public sealed class ScenarioFlagsTests
{
    private static ScenarioFlags Flags(params (string Name, float Value)[] values)
    {
        var flags = new ScenarioFlags();

        foreach ((string name, float value) in values)
            flags.Numbers[name] = value;

        return flags;
    }

    [Theory]
    [InlineData("a+b*2", 1)]
    [InlineData("7 % 4 / 2 - 1", 0.5)]
    [InlineData("-7 % 4", -3)]
    [InlineData("2 - -n * .5 + 3.", 3.5)]
    [InlineData("1 - - 1", 2)]
    [InlineData("(1 < 2) + (2 >= 2)", 2)]
    [InlineData("2 = (1 = 1)", 1)]
    [InlineData("3 > 2 > 1", 0)]
    [InlineData("1e5", 10)]
    [InlineData("1/0", float.PositiveInfinity)]
    [InlineData("0/0", 0)]
    [InlineData("big + 1", 16777216)]
    [InlineData("small * 1000000", 1)]
    [InlineData("", 0)]
    [InlineData("1 2", 0)]
    [InlineData("+1", 0)]
    [InlineData("(1", 0)]
    [InlineData("'5'", 0)]
    [InlineData("!a", 0)]
    [InlineData("*", 0)]
    public void Expressions_are_worked_out(string expression, float expected) => Assert.Equal(
        expected, Flags(("a", 1), ("n", -3), ("big", 16777215), ("small", 0.000001f)).Eval(expression), 0.000001f);

    [Theory]
    [InlineData("(a==1)&&(b==1)", false)]
    [InlineData("(a==1)||(b==1)", true)]
    [InlineData("b==1||a==1", false)]
    [InlineData("b==1&&b==1", true)]
    [InlineData("a!=1", false)]
    [InlineData("never_set", false)]
    [InlineData("", false)]
    public void Conditions_bind_as_written(string condition, bool expected) =>
        Assert.Equal(expected, Flags(("a", 1)).Check(condition));

    [Theory]
    [InlineData("a = a + 1", "a", 2)]
    [InlineData(" b++ ", "b", 1)]
    [InlineData("a --", "a", 0)]
    [InlineData("a == 1", "a", 0)]
    [InlineData("b = 1 = 1", "b", 1)]
    [InlineData("SYS_QTE_RESULT=1=0", "SYS_QTE_RESULT", 0)]
    [InlineData("b = a / 0", "b", 0)]
    public void Statements_change_flags(string statement, string flag, float expected)
    {
        ScenarioFlags flags = Flags(("a", 1));

        Assert.True(flags.Apply(statement));
        Assert.Equal(expected, flags.Numbers[flag]);
    }

    [Theory]
    [InlineData("")]
    [InlineData("= 5")]
    [InlineData("  = 5")]
    [InlineData("++")]
    [InlineData("a")]
    public void Anything_else_changes_nothing(string statement)
    {
        ScenarioFlags flags = Flags();

        Assert.False(flags.Apply(statement));
        Assert.Empty(flags.Numbers);
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(-2.5f)]
    [InlineData(12345678f)]
    [InlineData(0.00001f)]
    [InlineData(3e38f)]
    public void An_assignment_carries_any_number_to_the_partner(float value)
    {
        ScenarioFlags flags = Flags();

        flags.Apply(ScenarioFlags.MakeAssignment("a", value));

        Assert.Equal(value, flags.Get("a"));
    }

    [Fact]
    public void Numbers_survive_a_save_in_their_order()
    {
        ScenarioFlags flags = Flags(("SYS_GAME_OVER", 1), ("SYS_CHOICE_MATCH", 2.5f), ("a", 0.1f));
        flags.Texts["hero.style"] = "coat";
        string json = flags.ToJson();
        var loaded = new ScenarioFlags();
        loaded.FromJson(json);

        Assert.Equal("""{"SYS_GAME_OVER":1.0,"SYS_CHOICE_MATCH":2.5,"a":0.100000001490116}""", json);
        Assert.Equal(flags.Numbers, loaded.Numbers);
        Assert.Empty(loaded.Texts);
        Assert.Equal("", new ScenarioFlags().ToJson());
    }

    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("{\"a\":\"1\"}")]
    public void A_save_that_cannot_be_read_leaves_no_flags(string json)
    {
        ScenarioFlags flags = Flags(("a", 1));

        flags.FromJson(json);

        Assert.Empty(flags.Numbers);
    }

    [Fact]
    public void A_prefix_clears_its_own_flags_only()
    {
        ScenarioFlags flags = Flags(("SYS_CHOICE_SELECTED_ID_3_120", 121), ("SYS_CONDITION_SUCCESS_ID_3_5", 6));
        ScenarioFlags copy = flags.Clone();

        flags.Clear("SYS_CHOICE_SELECTED_ID");

        Assert.Equal(["SYS_CONDITION_SUCCESS_ID_3_5"], flags.Numbers.Keys);
        Assert.Equal(2, copy.Numbers.Count);
    }
}
