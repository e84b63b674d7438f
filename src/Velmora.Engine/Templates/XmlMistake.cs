using System.Text.RegularExpressions;
using System.Xml;

namespace Velmora.Engine.Templates;

/// <summary>Says why a text is no XML, also to somebody who only wanted to give a story its title.</summary>
public static partial class XmlMistake
{
    /// <param name="mistake">What the reader has found.</param>
    /// <param name="text">What it was reading.</param>
    public static string Describe(XmlException mistake, string text)
    {
        string line = text.Split('\n').ElementAtOrDefault(mistake.LineNumber - 1) ?? "";
        int place = mistake.LinePosition - 1;
        return BareSign().Matches(line).Any(sign => sign.Index < place && place <= sign.Index + sign.Length)
            ? "\"&\" is written \"&amp;\" here."
            : mistake.Message;
    }

    /// <summary>The sign for an "and" where it does not begin the name of another sign, and the word that the reader takes for such a name.</summary>
    [GeneratedRegex(@"&(?!#?\w+;)\w*")]
    private static partial Regex BareSign();
}
