using Velmora.Scenario.Commands;

namespace Velmora.Scenario.Parsing;

// Lines that begin with a speaker in brackets, and the text blocks below them.
public static partial class ScriptParserV1
{
    private static void ParseText(ParseContext context, string line)
    {
        if (!line.Contains(')'))
            throw new FormatException("a text line wants a \")\" behind its speaker");

        // Speaker, character and position. A single line reads only the speaker, but each of them has to be sound.
        string[] groups = ["", "", ""];
        int words = 0;
        int behind = 0;
        string text = "";
        for (int i = 0, end = 0; i < groups.Length && FindGroup(line, end, out int open, out end); i++)
        {
            text += line[behind..open];
            if (ReadGroup(line, open, ref end) is not { } group)
            {
                context.Warn($"Invalid line in script: {line}");
                return;
            }

            groups[i] = group;
            behind = end + 1;
            if (i == 0)
                words = behind;
        }

        if (!context.NextOpensBlock)
        {
            if (line[words..].TrimStart().StartsWith("(@", StringComparison.Ordinal))
                context.Warn("a character and a side in brackets want their text in a block; here they are printed");

            if (line[words..].StartsWith(':'))
                context.Warn("the colon behind the speaker is printed with the text");

            if (line.EndsWith(':') && context.CurrentLine.Contains("://", StringComparison.Ordinal))
                context.Warn("\"//\" begins a comment: a text that needs it stands in a block");

            CheckMarks(context, line[words..]);
            context.Add(new TextCommand { Speaker = groups[0], Text = context.Translate(line[words..], groups[0]) });
            return;
        }

        // Whoever has deleted an "if" or a "choice" finds its block here.
        text += line[behind..];
        if (!string.IsNullOrWhiteSpace(text))
            context.Warn($"\"{text.Trim()}\" is left out, for the lines of the block below are spoken in its place");

        int at = groups[1].IndexOf('@');
        string character = at < 0 ? groups[1] : groups[1].Remove(at, 1);
        int opening = context.OpenBlock();
        while (context.MoveNextInBlock(opening))
        {
            CheckMarks(context, context.CurrentLine);
            context.Add(new TextCommand
            {
                Speaker = groups[0],
                Text = context.Translate(context.CurrentLine, groups[0]),
                CharacterId = character,
                Position = groups[2],
            });
        }
    }

    /// <summary>Who has given an option a condition may want to give one to a line, too.</summary>
    private static void CheckMarks(ParseContext context, string text)
    {
        if (Array.Find(OptionMarks, mark => text.Contains($"{mark}(", StringComparison.Ordinal)) is { } mark)
            context.Warn($"\"{mark}\" is printed here, for only options have one: a line that does not always show stands in an \"if\"");
    }

    private static bool FindGroup(string line, int from, out int open, out int close)
    {
        open = line.IndexOf('(', from);
        close = open < 0 ? -1 : line.IndexOf(')', open);
        return close >= 0;
    }

    /// <summary>
    /// Reads a bracketed group. In quotes it may hold brackets itself; <paramref name="close"/> then moves on to the bracket
    /// behind the quotes. Null when the quotes or the bracket behind them are missing.
    /// </summary>
    private static string? ReadGroup(string line, int open, ref int close)
    {
        string text = line[(open + 1)..close].TrimStart();
        if (!text.StartsWith('"'))
            return text;

        string quoted = text.TrimEnd();
        if (quoted.Length < 2 || quoted.EndsWith('"'))
            return quoted.Trim('"');

        int first = line.IndexOf('"', open);
        int last = line.IndexOf('"', close);
        close = last < 0 ? -1 : line.IndexOf(')', last);
        return close < 0 ? null : line[(first + 1)..last];
    }
}
