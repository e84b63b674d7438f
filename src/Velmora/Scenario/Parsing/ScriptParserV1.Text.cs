using System.Text;

namespace Velmora.Scenario.Parsing;

// The cuts that every kind of line is made with.
public static partial class ScriptParserV1
{
    /// <summary>Removes every "/* … */"; one that is never closed takes the rest of the text.</summary>
    /// <param name="cuts">Receives, for each comment, its place in the result and the line feeds that went with it.</param>
    public static string RemoveBlockComments(string text, List<(int Position, int Lines)>? cuts = null)
    {
        var result = new StringBuilder();

        int from = 0;

        while (FindStar() is var star and >= 0)
        {
            result.Append(text, from, star - from).Length--;
            int end = text.IndexOf("*/", star, StringComparison.Ordinal);
            from = end < 0 ? text.Length : end + 2;
            cuts?.Add((result.Length, text.AsSpan(star, from - star).Count('\n')));
        }

        return result.Append(text, from, text.Length - from).ToString();

        // The "*" that opens the next comment. Its "/" may have stood in front of the comment before.
        int FindStar()
        {
            if (from < text.Length && text[from] == '*' && result.Length > 0 && result[^1] == '/')
                return from;

            int slash = text.IndexOf("/*", from, StringComparison.Ordinal);
            return slash < 0 ? -1 : slash + 1;
        }
    }

    /// <summary>Cuts a line at its first "//".</summary>
    public static string RemoveLineComment(string line)
    {
        int comment = line.IndexOf("//", StringComparison.Ordinal);
        return comment < 0 ? line : line[..comment];
    }

    /// <summary>Splits "name (a, b)". The arguments run from the first "(" to the last ")".</summary>
    public static void SplitNameAndArguments(string line, out string name, List<string> arguments)
    {
        int open = line.IndexOf('(');
        int close = line.LastIndexOf(')');
        if (open < 0 || close < 0)
        {
            name = line;
            return;
        }

        if (close < open)
            throw new FormatException("the last \")\" stands before the first \"(\"");

        SplitArguments(line[(open + 1)..close], arguments);
        name = line[..open].TrimEnd();
    }

    /// <summary>Splits at commas; an argument in double quotes may hold commas itself.</summary>
    public static void SplitArguments(string text, List<string> arguments)
    {
        for (int start = 0, end; start <= text.Length; start = end + 1)
        {
            end = EndOfPiece(text, start);
            string argument = text[start..end].TrimStart();
            if (argument.StartsWith('"'))
            {
                start = text.IndexOf('"', start) + 1;

                // Only a quote at the end of a piece closes the argument.
                for (int piece = start; end < text.Length && !text.AsSpan(piece, end - piece).TrimEnd().EndsWith('"');)
                {
                    piece = end + 1;
                    end = EndOfPiece(text, piece);
                }

                argument = text[start..end];

                if (argument.AsSpan().TrimEnd().EndsWith('"'))
                    argument = argument.TrimEnd()[..^1];
            }

            arguments.Add(argument);
        }
    }

    /// <summary>The value of an argument that begins with <paramref name="key"/>, colon included; else empty.</summary>
    public static string GetArgumentValue(string argument, string key) =>
        argument.StartsWith(key, StringComparison.Ordinal) ? argument[key.Length..].Trim() : "";

    /// <summary>Translates an argument that is a text, and leaves a key in front of it.</summary>
    private static string TranslateArgument(ParseContext context, string argument)
    {
        int text = Array.Find(["title:", "content:"], key => argument.StartsWith(key, StringComparison.Ordinal))?.Length ?? 0;
        return argument[..text] + context.Translate(argument[text..]);
    }

    /// <summary>Takes a tag such as "@if(key)" out of an option line.</summary>
    public static (string Line, string Value) ExtractOptionTag(string line, string tag)
    {
        int start = line.IndexOf(tag, StringComparison.Ordinal);
        int open = start < 0 ? -1 : line.IndexOf('(', start);
        int close = open < 0 ? -1 : line.IndexOf(')', open);
        return close < 0 ? (line, "") : (line.Remove(start, close + 1 - start), line[(open + 1)..close].Trim());
    }

    private static int EndOfPiece(string text, int start)
    {
        int comma = text.IndexOf(',', start);
        return comma < 0 ? text.Length : comma;
    }
}
