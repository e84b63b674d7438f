using System.Xml;
using System.Xml.Linq;
using Velmora.Core.Util.Files;

namespace Velmora.Data.Stories;

// Reads the document. Every start of a story waits for it, and a general reader takes ten times as long to get ready.
public sealed partial class ScenarioManifest
{
    /// <summary>What the document lacks is missing here too, and what nobody knows is passed over.</summary>
    /// <exception cref="InvalidDataException">The text is no manifest, or holds a value of the wrong kind.</exception>
    public static ScenarioManifest Read(string text)
    {
        try
        {
            XElement root = XmlFileSerializer.ReadElement(text);
            return root.Name == "manifest" ? Read(root) : throw new FormatException($"It begins with <{root.Name}>.");
        }
        catch (Exception mistake) when (mistake is XmlException or FormatException or OverflowException)
        {
            throw new InvalidDataException($"manifest.xml cannot be read: {mistake.Message}", mistake);
        }
    }

    private static ScenarioManifest Read(XElement root) => Read(root, ReadAssets(root));

    /// <param name="root">The document.</param>
    /// <param name="shared">What all chapters need stands there once.</param>
    private static ScenarioManifest Read(XElement root, List<ManifestAsset>? shared) => new()
    {
        Name = (string?)root.Attribute("name"),
        Package = (string?)root.Attribute("package"),
        Version = (string?)root.Attribute("version"),
        Lang = (string?)root.Attribute("lang"),
        Credits = (string?)root.Attribute("credits"),
        Engine = root.Element("engine") is { } engine ? new ManifestEngine { Version = (string?)engine.Attribute("version") } : null,
        Landscape = ReadResolution(root.Element("landscape")),
        Portrait = ReadResolution(root.Element("portrait")),
        Resolution = ReadResolution(root.Element("resolution")),
        Episodes = ReadList(root.Element("episodes"), "episode", episode => new ManifestEpisode
        {
            Id = (int?)episode.Attribute("id") ?? 0,
            Name = (string?)episode.Attribute("name"),
            Chapters = ReadList(episode.Element("chapters"), "chapter", chapter => ReadChapter(chapter, shared)),
        }),
        Characters = ReadList(root.Element("characters"), "character", character => new ManifestCharacter
        {
            Id = (string?)character.Attribute("id"),
            Name = (string?)character.Attribute("name"),
            AvatarIndex = (int?)character.Attribute("avatarIndex") ?? 0,
            About = (string?)character.Attribute("about"),
            Gender = (string?)character.Attribute("gender"),
        }),
        HasFixedSides = (string?)root.Element("characters")?.Attribute("sides") == "fixed",
    };

    private static ManifestChapter ReadChapter(XElement chapter, List<ManifestAsset>? shared) => new()
    {
        Id = (int?)chapter.Attribute("id") ?? 0,
        Name = (string?)chapter.Attribute("name"),
        Hash = (string?)chapter.Attribute("hash"),
        Path = (string?)chapter.Attribute("path"),
        Canvas = (string?)chapter.Attribute("canvas"),
        Assets = shared is null ? ReadAssets(chapter) : shared.Concat(ReadAssets(chapter) ?? []),
    };

    private static List<ManifestAsset>? ReadAssets(XElement owner) => ReadList(owner.Element("assets"), "asset", asset => new ManifestAsset
    {
        Hash = (string?)asset.Attribute("hash"),
        Path = (string?)asset.Attribute("path"),
    });

    private static ManifestResolution? ReadResolution(XElement? size) => size is null ? null : new()
    {
        Width = (float?)size.Attribute("width") ?? 0,
        Height = (float?)size.Attribute("height") ?? 0,
        Available = (bool?)size.Attribute("available") ?? false,
    };

    private static List<T>? ReadList<T>(XElement? list, string item, Func<XElement, T> read) =>
        list is null ? null : [.. list.Elements(item).Select(read)];
}
