using System.Xml.Serialization;

namespace Velmora.Data.Stories;

/// <summary>What a story package holds: its episodes with their chapters and files, and its characters.</summary>
[XmlRoot("manifest")]
public sealed class ScenarioManifest
{
    private OrderedDictionary<string, ManifestAsset>? assets;

    [XmlAttribute("name")]
    public string? Name { get; set; }

    /// <summary>The package name; its files lie in the folder of this name.</summary>
    [XmlAttribute("package")]
    public string? Package { get; set; }

    [XmlAttribute("version")]
    public string? Version { get; set; }

    [XmlAttribute("lang")]
    public string? Lang { get; set; }

    [XmlElement("engine")]
    public ManifestEngine? Engine { get; set; }

    [XmlElement("landscape")]
    public ManifestResolution? Landscape { get; set; }

    [XmlElement("portrait")]
    public ManifestResolution? Portrait { get; set; }

    /// <summary>Wider than high: the story is played lying; else upright. None keeps the screen as it is.</summary>
    [XmlElement("resolution")]
    public ManifestResolution? Resolution { get; set; }

    /// <summary>The episodes in order; a save names one by its 1-based position.</summary>
    [XmlArray("episodes"), XmlArrayItem("episode")]
    public List<ManifestEpisode>? Episodes { get; set; }

    [XmlArray("characters"), XmlArrayItem("character")]
    public List<ManifestCharacter>? Characters { get; set; }

    /// <summary>Every file of every chapter, once for each path; the last listing of a path holds.</summary>
    public IReadOnlyCollection<ManifestAsset> GetAssets() => Assets.Values;

    public ManifestAsset? FindAsset(string? path) => Assets.GetValueOrDefault(path ?? "");

    private OrderedDictionary<string, ManifestAsset> Assets
    {
        get
        {
            if (assets is not null)
                return assets;

            assets = new OrderedDictionary<string, ManifestAsset>(StringComparer.Ordinal);

            foreach (ManifestEpisode episode in Episodes ?? [])
                foreach (ManifestChapter chapter in episode.Chapters ?? [])
                    foreach (ManifestAsset asset in chapter.Assets ?? [])
                        if (!string.IsNullOrEmpty(asset.Path))
                            assets[asset.Path] = asset;

            return assets;
        }
    }
}

/// <summary>The version of the story engine that the scripts are written for, a whole number.</summary>
public sealed class ManifestEngine
{
    [XmlAttribute("version")]
    public string? Version { get; set; }
}

public sealed class ManifestResolution
{
    [XmlAttribute("width")]
    public float Width { get; set; }

    [XmlAttribute("height")]
    public float Height { get; set; }

    [XmlAttribute("available")]
    public bool Available { get; set; }
}

public sealed class ManifestEpisode
{
    [XmlAttribute("id")]
    public int Id { get; set; }

    [XmlAttribute("name")]
    public string? Name { get; set; }

    /// <summary>The chapters in order; a save names one by its 1-based position.</summary>
    [XmlArray("chapters"), XmlArrayItem("chapter")]
    public List<ManifestChapter>? Chapters { get; set; }
}

public sealed class ManifestChapter
{
    [XmlAttribute("id")]
    public int Id { get; set; }

    [XmlAttribute("name")]
    public string? Name { get; set; }

    [XmlAttribute("hash")]
    public string? Hash { get; set; }

    /// <summary>Path of the chapter's script among the assets.</summary>
    [XmlAttribute("path")]
    public string? Path { get; set; }

    /// <summary>Name of the chapter's stage-layout document.</summary>
    [XmlAttribute("canvas")]
    public string? Canvas { get; set; }

    /// <summary>Every file that the chapter needs.</summary>
    [XmlArray("assets"), XmlArrayItem("asset")]
    public List<ManifestAsset>? Assets { get; set; }
}

/// <summary>A file of the package: the path that scripts and layouts name it by, and the name it is stored under.</summary>
public sealed class ManifestAsset
{
    [XmlAttribute("hash")]
    public string? Hash { get; set; }

    [XmlAttribute("path")]
    public string? Path { get; set; }
}

public sealed class ManifestCharacter
{
    [XmlAttribute("id")]
    public string? Id { get; set; }

    [XmlAttribute("name")]
    public string? Name { get; set; }

    /// <summary>The character's place among those that a player can choose.</summary>
    [XmlAttribute("avatarIndex")]
    public int AvatarIndex { get; set; }
}
