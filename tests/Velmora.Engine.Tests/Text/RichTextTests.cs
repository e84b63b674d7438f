/*
 * Checks which markup leaves the text, which runs of style it yields and how its signs are
 * escaped. RichText.Parse returns the bare text and adds the runs to the list it is given; tests
 * of the text alone pass an empty one.
 */
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;

namespace Velmora.Engine.Tests.Text;

public sealed class RichTextTests
{
    private static readonly Color Red = Color.Hex(0xFF0000FF);

    /// <summary>
    /// Tags with an unknown name, a bad value or no opening stay as text. Escapes are replaced
    /// once, so "&amp;amp;lt;" ends as "&amp;lt;" and not as "&lt;".
    /// </summary>
    [Theory]
    [InlineData("plain", "plain")]
    [InlineData("<b>bold</b> and <i>not</i>", "bold and not")]
    [InlineData("an <b>unclosed one", "an unclosed one")]
    [InlineData("<u>unknown</u> <color=blurple>x</color>", "<u>unknown</u> <color=blurple>x</color>")]
    [InlineData("never opened</b>", "never opened</b>")]
    [InlineData("1 < 2, 3 > 2, <", "1 < 2, 3 > 2, <")]
    [InlineData("&lt;b> &amp;lt; AT&T &copy;", "<b> &lt; AT&T &copy;")]
    [InlineData("<size=0>a</size> <size=x>b", "<size=0>a</size> <size=x>b")]
    [InlineData("<b></b>", "")]
    public void Only_known_tags_leave_the_text(string markup, string expected) =>
        Assert.Equal(expected, RichText.Parse(markup, []));

    [Fact]
    public void Tags_nest_and_close_in_any_order()
    {
        var runs = new List<TextRun>();

        // Runs count in the bare text "abcdef", with the end excluded. Closing the inner colour
        // brings red back, which outlasts </b> and covers "e"; the unclosed size reaches to the
        // end.
        RichText.Parse("a<b>b<color=red>c<COLOR=\"#00FF0080\">d</color></b>e</color><size=20>f", runs);

        Assert.Equal(
        [
            new TextRun(0, 1),
            new TextRun(1, 2, Bold: true),
            new TextRun(2, 3, Bold: true, Color: Red),
            new TextRun(3, 4, Bold: true, Color: Color.Hex(0x00FF0080)),
            new TextRun(4, 5, Color: Red),
            new TextRun(5, 6, Size: 20),
        ], runs);
    }

    [Fact]
    public void Signs_of_tags_can_be_written() =>
        Assert.Equal("<b>Mira</b> &lt; & co", RichText.Parse("&lt;b>Mira&lt;/b&gt; &amp;lt; & co", []));
}
