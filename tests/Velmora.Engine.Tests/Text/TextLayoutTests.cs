/*
 * Checks where text breaks into lines, how it is aligned, shrunk and cut, how carets and clicks
 * match, and which font gives the letters. Most tests go through LayOut, which makes a fresh
 * TextLayout and updates it once with a text, a style and a box. The expected strings join the
 * lines with '|', cut from the source by each line's Start and End.
 */
using System.Numerics;
using Velmora.Engine.Text;

namespace Velmora.Engine.Tests.Text;

public sealed class TextLayoutTests
{
    private static readonly TextStyle Style = new() { Size = 20 };

    /// <summary>
    /// Blanks stay with the line before them even where they pass its width, while a line break
    /// belongs to no line and a carriage return stays. A word is split only if it is too long for a
    /// line, and a no-break space holds its words together. A closing bracket does not start a line
    /// and an opening one does not end it: 「あいう」え breaks before う, which takes 」 along. An emoji is
    /// two chars but is not split.
    /// </summary>
    [Theory]
    [InlineData("one two three", 80, "one two |three")]
    [InlineData("one   two", 40, "one   |two")]
    [InlineData("a\nb\r\n\nc", 80, "a|b\r||c")]
    [InlineData("unbreakable", 60, "unbre|akabl|e")]
    [InlineData("well-known", 70, "well-|known")]
    [InlineData("a --word", 70, "a |--word")]
    [InlineData("a no\u00A0break", 95, "a |no\u00A0break")]
    [InlineData("光が、回った。", 60, "光が、|回っ|た。")]
    [InlineData("あい「うえ」お", 60, "あい|「う|え」お")]
    [InlineData("「あいう」え", 80, "「あい|う」え")]
    [InlineData("あいうえおか。", 100, "あいう|えおか。")]
    [InlineData("灯台lamp灯台", 60, "灯台|lamp|灯台")]
    [InlineData("등대의 불빛", 90, "등대의 |불빛")]
    [InlineData("😀😀😀", 45, "😀😀|😀")]
    [InlineData("", 80, "")]
    public void Lines_break_where_readers_expect_it(string text, float width, string expected)
    {
        // Rich is off so that the text is taken literally.
        TextLayout layout = LayOut(text, Style with { Rich = false }, width);
        Assert.Equal(expected, string.Join('|', layout.Lines.ToArray().Select(line => text[line.Start..line.End])));
    }

    [Theory]
    [InlineData("It may be one day.", 135, "It may be |one day.")]
    [InlineData("one two three", 80, "one two |three")]
    [InlineData("lamp light", 60, "lamp |light")]
    public void A_centred_text_ends_in_a_single_word_only_where_that_looks_better(string text, float width, string expected)
    {
        TextLayout layout = LayOut(text, Style with { Horizontal = HorizontalAlignment.Center }, width);
        Assert.Equal(expected, string.Join('|', layout.Lines.ToArray().Select(line => text[line.Start..line.End])));
    }

    [Fact]
    public void Transparent_letters_keep_their_room()
    {
        TextLayout whole = LayOut("a lighthouse", Style, 70);
        // The hidden rest still takes part in wrapping, so a text shown letter by letter does not
        // jump to other lines while it grows. Starts count without the tags, so the two can be
        // compared.
        TextLayout typed = LayOut("a li<color=#00000000>ghthouse</color>", Style, 70);

        Assert.Equal(whole.Lines.ToArray().Select(line => line.Start), typed.Lines.ToArray().Select(line => line.Start));
    }

    [Fact]
    public void Preferred_width_counts_blanks_at_the_end_and_no_wrapping()
    {
        var layout = new TextLayout();
        float bare = layout.PreferredWidth("Mira", Style);
        float blank = layout.PreferredWidth(" ", Style);

        Assert.Equal(bare + (6 * blank), layout.PreferredWidth("Mira      ", Style), 0.01f);
        // The widest line decides, so the shorter second line adds nothing.
        Assert.Equal(layout.PreferredWidth("Mira Mira", Style), layout.PreferredWidth("Mira Mira\nMira", Style));
    }

    [Fact]
    public void Blanks_at_the_end_do_not_push_a_centred_line_aside()
    {
        TextStyle centred = Style with { Horizontal = HorizontalAlignment.Center, Vertical = VerticalAlignment.Middle };
        TextLine bare = LayOut("Mira", centred, 200, 100).Lines[0];
        TextLine padded = LayOut("Mira   ", centred, 200, 100).Lines[0];

        // Blanks at the end are left out when the line is centred: both lines start at (200 -
        // width of "Mira") / 2.
        Assert.Equal(bare.X, padded.X);
        Assert.Equal((200 - bare.Width) / 2, bare.X, 0.01f);
        Assert.Equal((100 - bare.Height) / 2, bare.Top, 0.01f);
    }

    [Fact]
    public void Best_fit_shrinks_until_whole_words_fit_the_box()
    {
        TextStyle fitting = Style with { BestFit = true };

        // Fit is the factor on the size; 1 means that nothing had to shrink.
        Assert.Equal(1, LayOut("100", fitting, 100, 30).Fit);
        TextLayout shrunk = LayOut("1000000000", fitting, 80, 30);
        Assert.InRange(shrunk.Fit, 0.5f, 0.95f);
        // The number shrinks rather than being split over lines, and a width of at least 60 out of
        // 80 shows that it shrinks no more than needed.
        Assert.Equal(1, shrunk.Lines.Length);
        Assert.InRange(shrunk.Size.X, 60, 80);
        // Half the size is the lower limit, even for a text that does not fit at that size.
        Assert.Equal(0.5f, LayOut(new string('x', 500), fitting, 80, 30).Fit);
    }

    [Fact]
    public void Truncating_keeps_the_lines_that_fit_and_always_the_first()
    {
        TextStyle cut = Style with { Truncates = true };

        Assert.Equal(2, LayOut("a\nb\nc", cut, 100, 60).Lines.Length);
        // Not even one line fits into a height of 5, yet the first is kept. Without Truncates, as
        // in the next check, the height removes none.
        Assert.Equal(1, LayOut("a\nb\nc", cut, 100, 5).Lines.Length);
        Assert.Equal(3, LayOut("a\nb\nc", Style, 100, 5).Lines.Length);
    }

    [Fact]
    public void The_caret_and_a_click_find_the_same_place()
    {
        TextLayout layout = LayOut("one two three\nが\u0301😀 end", Style with { LetterSpacing = 3 }, 80);

        for (int i = 0; i <= layout.Text.Length; i++)
        {
            // The second half of an emoji and a combining accent are places inside a letter, where
            // a click does not land, so they are skipped. The index equal to the length is tested
            // as well, hence the check of the length first.
            bool isInsideLetter = layout.Text.Length > i && (char.IsLowSurrogate(layout.Text[i]) || layout.Text[i] == '\u0301');
            if (!isInsideLetter)
                Assert.Equal(i, layout.IndexAt(layout.LineOf(i), layout.CaretAt(i).X));
        }

        // A click beside the text goes to the nearest end of that line.
        Assert.Equal(0, layout.IndexAt(0, -50));
        Assert.Equal(layout.Text.Length, layout.IndexAt(layout.Lines.Length - 1, 500));
    }

    [Fact]
    public void Nothing_is_laid_out_again_while_nothing_changed()
    {
        var layout = new TextLayout();
        var box = new Vector2(300, 100);
        layout.Update("The lamps go out.", Style, box);
        // The repeated call comes before the measuring starts, so that allocations made only the
        // first times are not counted.
        layout.Update("The lamps go out.", Style, box);
        int version = layout.Version;
        // Counts this thread alone, so tests that run on others do not disturb it.
        long before = GC.GetAllocatedBytesForCurrentThread();

        layout.Update("The lamps go out.", Style, box);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(version, layout.Version);

        layout.Update("The lamps go out.", Style with { Size = 21 }, box);
        Assert.NotEqual(version, layout.Version);
    }

    [Theory]
    [InlineData("Ż é ế ß Ё ж Φ ἀ", "MPLUS")]
    [InlineData("灯 台 ひ カ 、 「", "MPLUS")]
    [InlineData("등 뼝 ㅋ", "Nanum")]
    public void Every_script_of_the_game_has_letters(string letters, string family)
    {
        TextLayout layout = LayOut(letters, Style, 1000);
        FontFace leading = FontFamily.Default.Face(FontWeight.Regular);

        // Goes by runes, so a letter outside the basic plane would be looked up whole and not as
        // two halves.
        Assert.All(letters.EnumerateRunes(), letter => Assert.True(FontFamily.Default.FaceFor(letter, FontWeight.Regular).Has(letter)));
        // Only "MPLUS" is compared: those rows must begin with the leading face, and any other
        // name means that a different face stepped in.
        Assert.Equal(family == "MPLUS", layout.Glyphs[0].Face == leading);
    }

    /// <summary>
    /// The height may stay 0 where only line breaks matter, as it drops no lines unless the style
    /// truncates.
    /// </summary>
    private static TextLayout LayOut(string text, TextStyle style, float width, float height = 0)
    {
        var layout = new TextLayout();
        layout.Update(text, style, new Vector2(width, height));
        return layout;
    }
}
