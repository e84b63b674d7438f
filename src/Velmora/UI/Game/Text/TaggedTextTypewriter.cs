using System.Text;

namespace Velmora.UI.Game.Text;

/// <summary>
/// Gives the first letters of a text with tags such that they are a good text of their own: tags that are open there are closed.
/// The rest of a word that has begun is there as well but not to be seen, so that the word never jumps to the next line.
/// </summary>
public sealed class TaggedTextTypewriter
{
    private const string HiddenColorOpen = "<color=#00000000>";
    private const string HiddenColorClose = "</color>";

    private readonly List<TagSpan> spans = [];
    private string plainText = "";

    public TaggedTextTypewriter(string text = "") => Parse(text);

    /// <summary>The letters without the tags.</summary>
    public int Length => plainText.Length;

    public void Clear()
    {
        plainText = "";
        spans.Clear();
    }

    /// <summary>
    /// Takes over a text. Everything between angle brackets is a tag; a closing one ends the tag that was opened last, or
    /// stays as it is when none is open.
    /// </summary>
    public void Parse(string text)
    {
        Clear();
        var letters = new StringBuilder();
        var open = new Stack<TagSpan>();
        int done = 0;

        while (text.IndexOf('<', done) is >= 0 and var start && text.IndexOf('>', start) is >= 0 and var end)
        {
            letters.Append(text, done, start - done);
            done = end + 1;
            string tag = text[start..done];

            if (tag[1] != '/')
            {
                open.Push(new TagSpan(tag, letters.Length));
                spans.Add(open.Peek());
            }
            else if (open.TryPop(out TagSpan? last))
            {
                last.Close(tag, letters.Length);
            }
            else
            {
                letters.Append(tag);
            }
        }

        plainText = letters.Append(text, done, text.Length - done).ToString();
    }

    /// <summary>The text so far typed; all of it without a count.</summary>
    public string GetTypedText(int? count = null)
    {
        if (count <= 0 || Length == 0)
            return "";

        int cut = Math.Min(count ?? Length, Length);
        var result = new StringBuilder();
        var open = new Stack<TagSpan>();
        int next = 0;

        for (int i = 0; i < cut; i++)
        {
            while (open.TryPeek(out TagSpan? inner) && inner.CloseIndex == i)
                result.Append(open.Pop().CloseTag);

            for (; next < spans.Count && spans[next].OpenIndex == i; next++)
            {
                result.Append(spans[next].OpenTag);
                if (spans[next].CloseIndex == i)
                    result.Append(spans[next].CloseTag);
                else
                    open.Push(spans[next]);
            }

            result.Append(plainText[i]);
        }

        foreach (TagSpan span in open)
            result.Append(span.CloseTag);

        return result.Append(HideRestOfWord(cut)).ToString();
    }

    private string HideRestOfWord(int cut)
    {
        if (cut == Length || char.IsWhiteSpace(plainText[cut - 1]) || char.IsWhiteSpace(plainText[cut]))
            return "";

        int end = cut;
        while (end < Length && !char.IsWhiteSpace(plainText[end]))
            end++;

        return HiddenColorOpen + plainText[cut..end] + HiddenColorClose;
    }

    /// <summary>A tag and the letters that it holds for.</summary>
    private sealed class TagSpan(string openTag, int openIndex)
    {
        public string OpenTag => openTag;

        /// <summary>The first letter behind the tag.</summary>
        public int OpenIndex => openIndex;

        public string CloseTag { get; private set; } = "";

        /// <summary>The first letter behind the end; -1 for a tag that nothing closes.</summary>
        public int CloseIndex { get; private set; } = -1;

        public void Close(string tag, int index) => (CloseTag, CloseIndex) = (tag, index);
    }
}
