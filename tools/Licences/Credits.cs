using System.Text.RegularExpressions;

namespace Velmora.Tools.Licences;

/// <summary>Whose pictures, sounds and letters are in the game and in its stories.</summary>
internal static partial class Credits
{
    private const string FileName = "CREDITS.md";

    /// <summary>The lists that stand beside them, and the licences that belong to a folder.</summary>
    public static IEnumerable<(string Title, string Text)> Read(string sources)
    {
        string content = Path.Combine(sources, "content");
        string[] lists = [Path.Combine(content, FileName), .. Directory.GetFiles(Path.Combine(sources, "stories"), FileName, SearchOption.AllDirectories).Order(StringComparer.Ordinal)];
        foreach (string list in lists)
        {
            string text = Texts.Read(list);
            if (text.Split('\n', 2) is [['#', ..] title, var rest])
                yield return (title.TrimStart('#', ' '), Write(rest));
            else if (text.Length > 0)
                yield return (Path.GetFileName(Path.GetDirectoryName(list))!, Write(text));
        }

        foreach (string licence in Directory.GetFiles(content, "LICENSE*.txt", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            string title = Path.GetFileNameWithoutExtension(licence).Replace("LICENSE", Path.GetFileName(Path.GetDirectoryName(licence)));
            yield return (title.Replace("-", ": ", StringComparison.Ordinal), Texts.Read(licence));
        }
    }

    /// <summary>Rows of a table become paragraphs, and links say where they lead.</summary>
    private static string Write(string page)
    {
        string text = Ruler().Replace(page, "");
        text = Row().Replace(text, "$1: $2\n\n");
        return Link().Replace(text, "$1 ($2)").Replace("`", "", StringComparison.Ordinal).Trim('\n');
    }

    [GeneratedRegex(@"^\|[\s|-]+\|\n", RegexOptions.Multiline)]
    private static partial Regex Ruler();

    [GeneratedRegex(@"^\| (.+?) \| (.+) \|\n*", RegexOptions.Multiline)]
    private static partial Regex Row();

    [GeneratedRegex(@"\[([^\]]+)\]\(([^)]+)\)")]
    private static partial Regex Link();
}
