using System.Globalization;
using System.Text;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Text;

/// <summary>
/// Reads the tags b, i, color=NAME or #RRGGBB or #RRGGBBAA, and size=NUMBER. An unclosed tag holds to the end, what is no
/// tag is printed as written, and &amp;lt; &amp;gt; &amp;amp; write the signs that the tags use.
/// </summary>
public static class RichText
{
    private static readonly (string Written, char Sign)[] Entities = [("&lt;", '<'), ("&gt;", '>'), ("&amp;", '&')];

    /// <summary>Gives the text without its tags and fills the runs, which cover it without a gap.</summary>
    public static string Parse(string markup, List<TextRun> runs)
    {
        runs.Clear();
        if (markup.AsSpan().IndexOfAny('<', '&') < 0)
        {
            runs.Add(new TextRun(0, markup.Length));
            return markup;
        }

        var text = new StringBuilder(markup.Length);
        var open = new OpenTags();
        ReadOnlySpan<char> rest = markup;
        while (rest.Length > 0)
        {
            if (rest[0] == '<' && TryReadTag(rest, open, out int length))
            {
                rest = rest[length..];
                BeginRun(runs, text.Length, open.Style);
                continue;
            }

            text.Append(ReadLetter(rest, out length));
            rest = rest[length..];
        }

        BeginRun(runs, text.Length, open.Style);
        runs.RemoveAll(run => run.End == run.Start);
        return text.ToString();
    }

    private static char ReadLetter(ReadOnlySpan<char> rest, out int length)
    {
        if (rest[0] == '&')
        {
            foreach ((string written, char sign) in Entities)
            {
                if (rest.StartsWith(written, StringComparison.Ordinal))
                {
                    length = written.Length;
                    return sign;
                }
            }
        }

        length = 1;
        return rest[0];
    }

    /// <summary>Opens or closes the tag that the text begins with; false if it is none.</summary>
    private static bool TryReadTag(ReadOnlySpan<char> rest, OpenTags open, out int length)
    {
        int end = rest.IndexOf('>');
        length = end + 1;
        if (end < 0)
            return false;

        ReadOnlySpan<char> inside = rest[1..end];
        if (inside is ['/', .. var closed])
            return open.TryClose(closed);

        int equals = inside.IndexOf('=');
        return equals < 0
            ? open.TryOpen(inside)
            : open.TryOpen(inside[..equals], inside[(equals + 1)..].Trim().Trim('"'));
    }

    /// <summary>Ends the run before a place and begins the next one there.</summary>
    private static void BeginRun(List<TextRun> runs, int at, TextRun style)
    {
        if (runs.Count == 0)
            runs.Add(new TextRun(0, at));
        else
            runs[^1] = runs[^1] with { End = at };

        runs.Add(style with { Start = at, End = at });
    }

    /// <summary>The tags that hold at a place. Of each kind the one that was opened last counts, and is closed first.</summary>
    private sealed class OpenTags
    {
        private readonly Stack<Color> colors = [];
        private readonly Stack<float> sizes = [];
        private int bold;
        private int italic;

        public TextRun Style => new(
            0, 0, bold > 0, italic > 0, sizes.TryPeek(out float size) ? size : null, colors.TryPeek(out Color color) ? color : null);

        public bool TryOpen(ReadOnlySpan<char> name)
        {
            if (Is(name, "b"))
                bold++;
            else if (Is(name, "i"))
                italic++;
            else
                return false;

            return true;
        }

        public bool TryOpen(ReadOnlySpan<char> name, ReadOnlySpan<char> value)
        {
            if (Is(name, "color") && Color.TryParse(value, out Color color))
                colors.Push(color);
            else if (Is(name, "size") && float.TryParse(value, NumberStyles.Float, null, out float size) && size > 0 && float.IsFinite(size))
                sizes.Push(size);
            else
                return false;

            return true;
        }

        public bool TryClose(ReadOnlySpan<char> name) =>
            (Is(name, "b") && bold > 0 && bold-- > 0)
            || (Is(name, "i") && italic > 0 && italic-- > 0)
            || (Is(name, "color") && colors.TryPop(out _))
            || (Is(name, "size") && sizes.TryPop(out _));

        private static bool Is(ReadOnlySpan<char> name, string tag) => name.Equals(tag, StringComparison.OrdinalIgnoreCase);
    }
}
