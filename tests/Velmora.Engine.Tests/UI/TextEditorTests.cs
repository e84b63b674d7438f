/*
 * Checks the editing of text without a canvas or frames: selection, steps of the caret, the limit
 * and the filter for numbers. Positions are indices into the string, so a letter that a reader
 * sees as one can span several of them. Text comes in through Insert, which replaces the
 * selection, or through Set, which replaces everything.
 */
using Velmora.Engine.UI.TextFields;

namespace Velmora.Engine.Tests.UI;

public sealed class TextEditorTests
{
    [Fact]
    public void Typing_replaces_what_is_selected()
    {
        var editor = new TextEditor();
        editor.Insert("Mira and Orrin");
        editor.MoveTo(0);
        // The anchor stays at 0 while the caret goes to 4, and what lies between them is selected.
        editor.MoveTo(4, select: true);
        Assert.Equal("Mira", editor.Selection);

        editor.Insert("Ada");

        Assert.Equal("Ada and Orrin", editor.Text);
        // Both stand behind the new text, so nothing is selected any more.
        Assert.Equal((3, 3), (editor.Caret, editor.Anchor));
    }

    /// <summary>
    /// An e with its accent and a simple emoji take two chars each, the family takes eight (three
    /// pairs and two joiners). The caret goes back over them in one step, to 1. At 0 there is
    /// nothing before the caret, and nothing is deleted.
    /// </summary>
    [Theory]
    [InlineData("ae\u0301x", 3, 1)]
    [InlineData("a😀x", 3, 1)]
    [InlineData("a👨‍👩‍👧x", 9, 1)]
    [InlineData("abc", 2, 1)]
    [InlineData("abc", 0, 0)]
    public void The_caret_steps_over_whole_letters(string text, int caret, int before)
    {
        var editor = new TextEditor();
        editor.Set(text);
        editor.MoveTo(caret);

        Assert.Equal(before, editor.Before(word: false));
        editor.DeleteTo(editor.Before(word: false));
        Assert.Equal(text[..before] + text[caret..], editor.Text);
    }

    [Fact]
    public void Words_are_stepped_over_with_their_blanks()
    {
        var editor = new TextEditor();
        editor.Set("one two  three");
        editor.MoveTo(4);

        // From the start of "two" the step crosses both blanks and ends at the start of "three".
        Assert.Equal(9, editor.After(word: true));
        editor.MoveTo(14);
        Assert.Equal(9, editor.Before(word: true));
    }

    [Fact]
    public void The_limit_lets_in_what_fits_and_tells_of_the_rest()
    {
        var editor = new TextEditor { Limit = 5 };

        Assert.True(editor.Insert("four"));
        // The emoji needs two chars and only one is free, so it is left out whole and not cut in
        // half.
        Assert.False(editor.Insert("😀"));
        Assert.Equal("four", editor.Text);
        // False does not mean that nothing was taken: the a still fits, the b does not.
        Assert.False(editor.Insert("ab"));
        Assert.Equal("foura", editor.Text);

        editor.SelectAll();
        // The selected text goes first, so its five chars are free again.
        Assert.True(editor.Insert("again"));
        editor.Set("set from code");
        Assert.Equal("set f", editor.Text);
    }

    [Theory]
    [InlineData("12a3", "123")]
    [InlineData("-1-2", "-12")]
    [InlineData("０４２", "042")]
    [InlineData("1 000,5", "10005")]
    [InlineData("room", "")]
    public void A_number_field_takes_only_whole_numbers(string text, string expected)
    {
        var typed = new TextEditor { ContentType = ContentType.IntegerNumber };
        typed.Insert(text);
        var set = new TextEditor();
        set.Set(text);
        set.ContentType = ContentType.IntegerNumber;

        Assert.Equal(expected, typed.Text);
        // Setting the content type also filters a text that is already there.
        Assert.Equal(expected, set.Text);

        typed.MoveTo(0);
        typed.Insert("5");
        // A digit in front of "-12" leaves the minus in the middle, where it is dropped: "512".
        Assert.Equal("5" + expected.TrimStart('-'), typed.Text);
    }
}
