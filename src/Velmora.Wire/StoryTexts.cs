namespace Velmora.Wire;

/// <summary>
/// What stands for a story's texts in another language. The file has each text as the story has it, with its speaker where it is
/// spoken, and indented below it the translation:
/// <code>
/// (keeper) Good night.
///     おやすみ。
/// </code>
/// </summary>
public sealed class StoryTexts
{
    /// <summary>The file's name in a language's folder.</summary>
    public const string FileName = "texts.txt";

    private readonly Dictionary<string, string> translations = new(StringComparer.Ordinal);

    /// <summary>Reads the file's text.</summary>
    /// <param name="text">The whole file.</param>
    /// <param name="onMistake">Hears of lines that do not fit together, by their 1-based number; they are left out.</param>
    public static StoryTexts Read(string text, Action<int, string>? onMistake = null)
    {
        var texts = new StoryTexts();
        (string Text, int Number)? open = null;
        foreach ((int index, string line) in text.TrimStart('\uFEFF').Split('\n').Index())
        {
            string content = line.Trim();
            if (content.Length == 0 || content.StartsWith("//", StringComparison.Ordinal))
                continue;

            if (!char.IsWhiteSpace(line[0]))
            {
                TellOpen();
                open = (KeyOf(BreakLines(content), speaker: null), index + 1);
            }
            else if (open is not { } original)
            {
                onMistake?.Invoke(index + 1, "there is no text above this translation.");
            }
            else
            {
                open = null;
                if (SpeakerOf(original.Text) is { Length: > 0 } speaker && content.StartsWith(speaker, StringComparison.Ordinal))
                    onMistake?.Invoke(index + 1, "the speaker stands only in the line above: here the brackets are printed.");

                if (!texts.translations.TryAdd(original.Text, BreakLines(content)))
                    onMistake?.Invoke(original.Number, "this text is there twice.");
            }
        }

        TellOpen();
        return texts;

        void TellOpen()
        {
            if (open is { } original)
                onMistake?.Invoke(original.Number, "this text wants its translation below it, indented.");
        }
    }

    /// <summary>Authors write "\n" where a line ends, and on a Japanese keyboard the yen sign in place of the backslash.</summary>
    public static string BreakLines(string text) =>
        text.Replace("\\n", "\n", StringComparison.Ordinal).Replace("¥n", "\n", StringComparison.Ordinal);

    /// <summary>How the file names a text. Narration has an empty speaker; names, options and the like have none.</summary>
    public static string KeyOf(string text, string? speaker)
    {
        string line = text.Trim().Replace("\n", "\\n", StringComparison.Ordinal);
        return speaker is null ? line : $"({speaker}) {line}";
    }

    /// <summary>The brackets in front of what is spoken; empty for other texts.</summary>
    private static string SpeakerOf(string key) => key.StartsWith('(') ? key[..(key.IndexOf(") ", StringComparison.Ordinal) + 1)] : "";

    /// <summary>The translation of a text; none where the file has none.</summary>
    public string? Find(string text, string? speaker = null) => translations.GetValueOrDefault(KeyOf(text, speaker));
}
