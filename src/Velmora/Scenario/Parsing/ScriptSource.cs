namespace Velmora.Scenario.Parsing;

/// <summary>The lines of a script without its block comments; each still knows its place in the file.</summary>
internal sealed class ScriptSource
{
    private readonly int[] numbers;

    public ScriptSource(string file, string text)
    {
        File = file;

        List<(int Position, int Lines)> cuts = [];
        string rest = ScriptParserV1.RemoveBlockComments(text.StartsWith('\uFEFF') ? text[1..] : text, cuts);
        if (cuts is [.., var last] && last.Position == rest.Length && !text.EndsWith("*/", StringComparison.Ordinal))
            OpenComment = text.Count('\n') + 1 - last.Lines;

        string[] raw = rest.Split('\n');
        Lines = new string[raw.Length];
        numbers = new int[raw.Length];

        int start = 0;
        int removed = 0;
        int cut = 0;

        for (int i = 0; i < raw.Length; i++)
        {
            // A line belongs where its first word stands, so a comment in front of that word counts.
            int firstWord = start + raw[i].Length - raw[i].AsSpan().TrimStart().Length;
            for (; cut < cuts.Count && cuts[cut].Position <= firstWord; cut++)
                removed += cuts[cut].Lines;

            Lines[i] = raw[i].Trim();
            numbers[i] = i + 1 + removed;
            start += raw[i].Length + 1;
        }
    }

    public string File { get; }

    /// <summary>The line of the file where a comment begins that nothing ends; none when all are closed.</summary>
    public int? OpenComment { get; }

    /// <summary>The lines without the blanks around them; empty ones remain in place.</summary>
    public string[] Lines { get; }

    /// <summary>The 1-based number in the file of the line at <paramref name="index"/>.</summary>
    public int NumberOf(int index) => numbers[index];
}
