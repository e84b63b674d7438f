using System.Globalization;
using System.Text;

namespace Velmora.Engine.UI.TextFields;

/// <summary>
/// A line of text under a caret. The caret stands between letters as a reader sees them, never inside an accented letter
/// or a surrogate pair. What is selected lies between <see cref="Anchor"/> and <see cref="Caret"/>.
/// </summary>
internal sealed class TextEditor
{
    private int limit;
    private ContentType contentType;

    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    public int Anchor { get; private set; }

    /// <summary>The most characters that fit; 0 sets no limit. A text that is too long for a new limit is cut.</summary>
    public int Limit
    {
        get => limit;
        set
        {
            limit = value;
            Set(Text);
        }
    }

    public ContentType ContentType
    {
        get => contentType;
        set
        {
            contentType = value;
            Set(Text);
        }
    }

    public int SelectionStart => Math.Min(Caret, Anchor);

    public int SelectionEnd => Math.Max(Caret, Anchor);

    public string Selection => Text[SelectionStart..SelectionEnd];

    /// <summary>Replaces the whole text by as much of another as the field takes. A caret behind the last letter stays there.</summary>
    public void Set(string text)
    {
        int end = Text.Length;
        Text = Cut(Filter(text), limit > 0 ? limit : int.MaxValue);
        (Anchor, Caret) = (Keep(Anchor), Keep(Caret));

        int Keep(int place) => place == end ? Text.Length : Math.Min(place, Text.Length);
    }

    /// <summary>
    /// Puts a text in place of the selection; false if the limit let in only a part of it. A text of which the field takes nothing
    /// leaves all as it is.
    /// </summary>
    public bool Insert(string text)
    {
        int start = SelectionStart;
        string rest = Text.Remove(start, SelectionEnd - start);
        string allowed = Filter(text, isAtStart: start == 0);
        if (text.Length > 0 && allowed.Length == 0)
            return true;

        string added = Cut(allowed, limit > 0 ? Math.Max(0, limit - rest.Length) : int.MaxValue);

        // A digit typed before a minus sign takes its place, so the whole is looked at again.
        Text = Filter(rest.Insert(start, added));
        MoveTo(start + added.Length);
        return added.Length == allowed.Length;
    }

    /// <summary>Deletes the selection or, without one, what lies between the caret and another place.</summary>
    public void DeleteTo(int index)
    {
        if (Caret == Anchor)
            MoveTo(index, select: true);

        Insert("");
    }

    public void MoveTo(int index, bool select = false)
    {
        Caret = Math.Clamp(index, 0, Text.Length);
        if (!select)
            Anchor = Caret;
    }

    public void SelectAll() => (Anchor, Caret) = (0, Text.Length);

    /// <summary>The place one letter or word before the caret.</summary>
    public int Before(bool word)
    {
        int place = 0;
        for (int next = 0; next < Caret; next = After(next, word))
            place = next;

        return place;
    }

    /// <summary>The place one letter or word behind the caret.</summary>
    public int After(bool word) => After(Caret, word);

    private static string Cut(string text, int length)
    {
        if (text.Length <= length)
            return text;

        int end = 0;
        for (int next = 0; next <= length; next += StringInfo.GetNextTextElementLength(text, next))
            end = next;

        return text[..end];
    }

    private int After(int index, bool word)
    {
        if (index >= Text.Length)
            return Text.Length;

        if (!word)
            return index + StringInfo.GetNextTextElementLength(Text, index);

        while (index < Text.Length && !char.IsWhiteSpace(Text[index]))
            index++;
        while (index < Text.Length && char.IsWhiteSpace(Text[index]))
            index++;

        return index;
    }

    /// <summary>Leaves out what the field does not take; a line break becomes a blank.</summary>
    private string Filter(string text, bool isAtStart = true)
    {
        var allowed = new StringBuilder(text.Length);
        foreach (char letter in text.ReplaceLineEndings(" "))
        {
            if (contentType != ContentType.IntegerNumber)
            {
                bool isBlankAhead = char.IsWhiteSpace(letter) && isAtStart && allowed.Length == 0;
                if (!char.IsControl(letter) && !(isBlankAhead && contentType == ContentType.Name))
                    allowed.Append(letter);
            }
            else if (CharUnicodeInfo.GetDecimalDigitValue(letter) is >= 0 and var digit)
            {
                allowed.Append((char)('0' + digit));
            }
            else if (letter == '-' && isAtStart && allowed.Length == 0)
            {
                allowed.Append(letter);
            }
        }

        return allowed.ToString();
    }
}
