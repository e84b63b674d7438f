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
        var open = new List<Tag>();
        ReadOnlySpan<char> rest = markup;
        while (rest.Length > 0)
        {
            if (rest[0] == '<' && TryReadTag(rest, open, out int length))
            {
                rest = rest[length..];
                BeginRun(runs, text.Length, open);
                continue;
            }

            text.Append(ReadLetter(rest, out length));
            rest = rest[length..];
        }

        BeginRun(runs, text.Length, open);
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
    private static bool TryReadTag(ReadOnlySpan<char> rest, List<Tag> open, out int length)
    {
        int end = rest.IndexOf('>');
        length = end + 1;
        if (end < 0)
            return false;

        ReadOnlySpan<char> inside = rest[1..end];
        if (inside is ['/', .. var closed])
            return TryClose(closed, open);

        int equals = inside.IndexOf('=');
        ReadOnlySpan<char> name = equals < 0 ? inside : inside[..equals];
        ReadOnlySpan<char> value = equals < 0 ? default : inside[(equals + 1)..].Trim().Trim('"');

        if (equals < 0 && Is(name, "b"))
            open.Add(new Tag("b"));
        else if (equals < 0 && Is(name, "i"))
            open.Add(new Tag("i"));
        else if (Is(name, "color") && Color.TryParse(value, out Color color))
            open.Add(new Tag("color", Color: color));
        else if (Is(name, "size") && float.TryParse(value, NumberStyles.Float, null, out float size) && size > 0 && float.IsFinite(size))
            open.Add(new Tag("size", Size: size));
        else
            return false;

        return true;
    }

    private static bool TryClose(ReadOnlySpan<char> name, List<Tag> open)
    {
        for (int i = open.Count - 1; i >= 0; i--)
        {
            if (!Is(name, open[i].Name))
                continue;

            open.RemoveAt(i);
            return true;
        }

        return false;
    }

    private static bool Is(ReadOnlySpan<char> name, string tag) => name.Equals(tag, StringComparison.OrdinalIgnoreCase);

    /// <summary>Ends the run before a place and begins the next one there, in the style that the open tags add up to.</summary>
    private static void BeginRun(List<TextRun> runs, int at, List<Tag> open)
    {
        if (runs.Count == 0)
            runs.Add(new TextRun(0, at));
        else
            runs[^1] = runs[^1] with { End = at };

        var next = new TextRun(at, at);
        foreach (Tag tag in open)
        {
            next = tag.Name switch
            {
                "b" => next with { Bold = true },
                "i" => next with { Italic = true },
                "size" => next with { Size = tag.Size },
                _ => next with { Color = tag.Color },
            };
        }

        runs.Add(next);
    }

    private readonly record struct Tag(string Name, float Size = 0, Color? Color = null);
}
