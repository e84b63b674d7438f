using System.Text.RegularExpressions;

namespace Velmora.Tools.Licences;

/// <summary>Texts of licences, in one form whoever wrote them.</summary>
internal static partial class Texts
{
    public static string Read(string file) => Tidy(File.ReadAllText(file));

    /// <summary>The text that this tool has under a name; none for most.</summary>
    public static IEnumerable<string> Find(string name)
    {
        if (typeof(Texts).Assembly.GetManifestResourceStream(name) is not { } stream)
            yield break;

        using StreamReader reader = new(stream);
        yield return Tidy(reader.ReadToEnd());
    }

    private static string Tidy(string text) => BlanksAtEnds().Replace(text.ReplaceLineEndings("\n"), "").Trim('\n');

    [GeneratedRegex("[ \t\f]+$", RegexOptions.Multiline)]
    private static partial Regex BlanksAtEnds();
}
