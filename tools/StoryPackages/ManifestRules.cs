/*
 * Checks a manifest against a small table written as text, which Read turns into a dictionary
 * once. FindMistakes looks at the root's name, then FindIn walks down the elements, comparing each
 * with its row, and yields one message per mistake. Nothing is checked until the caller
 * enumerates. In the table, "!" marks what must be there, ":" comes before the kind of a value,
 * and ">" before the child elements. The line numbers need a document loaded with
 * LoadOptions.SetLineInfo; otherwise they are 0.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using Velmora.Engine.Templates;

namespace Velmora.Tools.StoryPackages;

/// <summary>What the game reads in a manifest. Whatever else stands there is a typing error, or does nothing.</summary>
internal static class ManifestRules
{
    /// <summary>For each element its attributes and the elements that it can hold. Behind an attribute stands what it has to be.</summary>
    private static readonly Dictionary<string, (string[] Attributes, string[] Children)> Known = Read("""
        manifest    name package!:file version:number lang credits saysName > engine! landscape portrait resolution share episodes! characters
        engine      version!:number
        landscape   width:size height:size available:switch
        portrait    width:size height:size available:switch
        resolution  width:size height:size available:switch
        share       story! paths!
        episodes    > episode!
        episode     id:number name > chapters!
        chapters    > chapter!
        chapter     id:number name hash path! canvas!
        characters  sides:fixed > character
        character   id! name avatarIndex:number about gender:woman|man
        """);

    /// <summary>Everything for which the game would refuse or pass over a part of the manifest, by its line.</summary>
    public static IEnumerable<string> FindMistakes(XElement root) => root.Name == "manifest"
        ? FindIn(root)
        : [Tell(root, $"a manifest begins with <manifest>, not with <{root.Name.LocalName}>.")];

    /// <summary>A mistake behind the line that it stands in.</summary>
    public static string Tell(IXmlLineInfo place, string mistake) => $"{place.LineNumber}: {mistake}";

    /// <summary>
    /// The lookup throws for an element without a row, so each child that the table names needs a
    /// row of its own, even one with nothing behind it.
    /// </summary>
    private static IEnumerable<string> FindIn(XElement element)
    {
        (string[] attributes, string[] children) = Known[element.Name.LocalName];
        // Names with a prefix are passed over. A plain xmlns="..." has no namespace itself, hence
        // the second test.
        foreach (XAttribute attribute in element.Attributes().Where(attribute => attribute.Name.Namespace == XNamespace.None && !attribute.IsNamespaceDeclaration))
        {
            // For "package!:file" the name is "package" and the kind "file". A rule without a
            // colon, such as "name", takes any value.
            string name = attribute.Name.LocalName;
            if (Array.Find(attributes, known => NameOf(known) == name) is not { } rule)
                yield return Tell(attribute, $"<{element.Name}> has no \"{name}\".{Suggestion.For(name, attributes.Select(NameOf))}");
            else if (rule.Split(':') is [_, var kind] && !Fits(attribute.Value, kind))
                yield return Tell(attribute, $"{name} cannot be \"{attribute.Value}\", but {Describe(kind)}.");
        }

        // Blank counts as missing. An empty version therefore brings two messages: it is no
        // number, and it is wanted.
        foreach (string needed in attributes.Where(IsNeeded).Select(NameOf).Where(name => string.IsNullOrWhiteSpace(element.Attribute(name)?.Value)))
            yield return Tell(element, $"<{element.Name}> wants its \"{needed}\".");

        // A misspelt one is told below.
        bool isComplete = element.Elements().All(child => children.Select(NameOf).Contains(child.Name.ToString()));
        // With any unknown child here, no missing one is told, or a misspelt <engin> would count
        // twice.
        foreach (string needed in children.Where(IsNeeded).Select(NameOf).Where(name => isComplete && element.Element(name) is null))
            yield return Tell(element, $"<{element.Name}> wants its <{needed}>.");

        // The game tells them apart by it. One that is not given is 0.
        if (element.Elements().Any(child => child.Attribute("id") is not null))
        {
            // The first of a group keeps the id. An episode without one clashes with an episode
            // whose id is "0".
            foreach (XElement twin in element.Elements().GroupBy(child => child.Attribute("id")?.Value.Trim() ?? "0").SelectMany(same => same.Skip(1)))
                yield return Tell(twin, $"another <{twin.Name.LocalName}> before this one has the same id.");
        }

        foreach (XElement child in element.Elements())
        {
            if (!children.Select(NameOf).Contains(child.Name.ToString()))
            {
                // Without a row there is nothing to check inside it, so its own children are
                // skipped.
                yield return Tell(child, $"<{element.Name}> has no <{child.Name.LocalName}>.{Suggestion.For(child.Name.LocalName, children.Select(NameOf))}");
                continue;
            }

            foreach (string mistake in FindIn(child))
                yield return mistake;
        }
    }

    private static bool IsNeeded(string rule) => rule.Contains('!');

    private static string NameOf(string rule) => rule.Split('!', ':')[0];

    /// <summary>
    /// Numbers take blanks around them but no sign, and have to fit an int: " 7 " passes, "-7" does
    /// not. Sizes may have a fraction. A file name of dots alone fails. Any other kind is a list of
    /// the allowed words, matched exactly, though empty passes.
    /// </summary>
    private static bool Fits(string value, string kind) => kind switch
    {
        "number" => int.TryParse(value, NumberStyles.AllowLeadingWhite | NumberStyles.AllowTrailingWhite, CultureInfo.InvariantCulture, out _),
        "size" => float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out float size) && size > 0,
        "file" => value.Trim('.').Length > 0 && !value.AsSpan().ContainsAny("/\\:*?\"<>|") && !value.Any(char.IsControl),
        "switch" => value.Trim() is "true" or "false" or "1" or "0",
        _ => value.Length == 0 || kind.Split('|').Contains(value),
    };

    /// <summary>
    /// Completes the sentence "... cannot be X, but ...", so a new kind in Fits needs its words
    /// here too. "woman|man" becomes "woman or man".
    /// </summary>
    private static string Describe(string kind) => kind switch
    {
        "number" => "a whole number",
        "size" => "a size",
        "file" => "what a file can be called",
        "switch" => "true or false",
        _ => kind.Replace("|", " or ", StringComparison.Ordinal),
    };

    /// <summary>
    /// The first word of a row is the key, the rest up to "&gt;" are attributes. A second row for
    /// the same element would throw.
    /// </summary>
    private static Dictionary<string, (string[] Attributes, string[] Children)> Read(string rules) => rules.Split('\n')
        .Select(line => line.Split('>'))
        .Select(parts => (Words: Words(parts[0]), Children: parts.Length > 1 ? Words(parts[1]) : []))
        .ToDictionary(rule => rule.Words[0], rule => (rule.Words[1..], rule.Children));

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
}
