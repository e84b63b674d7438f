/*
 * Checks how a text appears letter by letter, first the cutting of a tagged text and then a text
 * box that does it over several frames. At a cut the typewriter closes the tags that are open and
 * adds the rest of the word in a transparent colour. The word thus takes up its full width from
 * its first letter and does not jump to another line halfway through.
 */
using Velmora.Engine.Tests;
using Velmora.Engine.UI;
using Velmora.UI.Game.Text;

namespace Velmora.Tests.UI.Game;

public sealed class TypewriterTests : EngineTest
{
    /// <summary>
    /// Spaces count as letters and tags do not: 5 letters of the first text are "Hi th", so "ere"
    /// follows unseen, while 8 end the word and leave nothing to hide. A tag that the text itself
    /// never closes stays open, as in "&lt;b&gt;bold". The hidden rest ends at a line break as it
    /// does at a space.
    /// </summary>
    [Theory]
    [InlineData("Hi <b>there</b> you", 0, "")]
    [InlineData("Hi <b>there</b> you", 2, "Hi")]
    [InlineData("Hi <b>there</b> you", 5, "Hi <b>th</b><color=#00000000>ere</color>")]
    [InlineData("Hi <b>there</b> you", 8, "Hi <b>there</b>")]
    [InlineData("Hi <b>there</b> you", 99, "Hi <b>there</b> you")]
    [InlineData("<b><i>xy</i></b> z", 1, "<b><i>x</i></b><color=#00000000>y</color>")]
    [InlineData("<b>x<i>y</i>z</b>", 2, "<b>x<i>y</i></b><color=#00000000>z</color>")]
    [InlineData("<b>bold", 2, "<b>bo<color=#00000000>ld</color>")]
    [InlineData("1<2 and 3>2", 2, "1<2 and 3>2")]
    [InlineData("a</b>c", 6, "a</b>c")]
    [InlineData("a<b", 3, "a<b")]
    [InlineData("灯が\n消える", 1, "灯<color=#00000000>が</color>")]
    public void A_part_of_a_text_is_a_good_text_whose_words_stay_in_place(string text, int letters, string expected) =>
        Assert.Equal(expected, new TaggedTextTypewriter(text).GetTypedText(letters));

    [Fact]
    public void A_text_box_writes_letter_by_letter_where_that_is_wanted()
    {
        GameTextUI box = new SceneObject("box", isLayout: true).AddComponent<GameTextUI>();
        box.Context = new SceneObject("text", box.SceneObject, isLayout: true).AddComponent<Label>();
        // The call asks for typing, but the box does not have UseTypeAnimation set yet, so the
        // whole text is there at once.
        box.SetContext("At once.", useTypeAnimation: true, letterInterval: 0.1f);
        Assert.Equal(("At once.", false), (box.GetContext(), box.TypeWriting));

        box.UseTypeAnimation = true;
        box.SetContext("Bit by bit.", useTypeAnimation: true, letterInterval: 0.1f);
        Steps(2);
        Assert.True(box.TypeWriting);
        Assert.NotEqual("Bit by bit.", box.GetContext());

        box.CompleteTypeAnimation();
        Assert.Equal(("Bit by bit.", false), (box.GetContext(), box.TypeWriting));
    }
}
