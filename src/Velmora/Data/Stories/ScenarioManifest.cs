namespace Velmora.Data.Stories;

/// <summary>What a story package holds: its episodes with their chapters and files, and its characters.</summary>
public sealed partial class ScenarioManifest
{
    private OrderedDictionary<string, ManifestAsset>? assets;

    public string? Name { get; set; }

    /// <summary>The package name; its files lie in the folder of this name.</summary>
    public string? Package { get; set; }

    public string? Version { get; set; }

    public string? Lang { get; set; }

    /// <summary>Whose work the story stands on, as its last page says.</summary>
    public string? Credits { get; set; }

    public ManifestEngine? Engine { get; set; }

    public ManifestResolution? Landscape { get; set; }

    public ManifestResolution? Portrait { get; set; }

    /// <summary>Wider than high: the story is played lying; else upright. None keeps the screen as it is.</summary>
    public ManifestResolution? Resolution { get; set; }

    /// <summary>The episodes in order; a save names one by its 1-based position.</summary>
    public List<ManifestEpisode>? Episodes { get; set; }

    public List<ManifestCharacter>? Characters { get; set; }

    /// <summary>Left is left for both of two players, whichever of the characters they are.</summary>
    public bool HasFixedSides { get; set; }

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
    public string? Version { get; set; }
}

public sealed class ManifestResolution
{
    public float Width { get; set; }

    public float Height { get; set; }

    public bool Available { get; set; }
}

public sealed class ManifestEpisode
{
    public int Id { get; set; }

    public string? Name { get; set; }

    /// <summary>The chapters in order; a save names one by its 1-based position.</summary>
    public List<ManifestChapter>? Chapters { get; set; }
}

public sealed class ManifestChapter
{
    public int Id { get; set; }

    public string? Name { get; set; }

    public string? Hash { get; set; }

    /// <summary>Path of the chapter's script among the assets.</summary>
    public string? Path { get; set; }

    /// <summary>Name of the chapter's stage-layout document.</summary>
    public string? Canvas { get; set; }

    /// <summary>Every file that the chapter needs.</summary>
    public IEnumerable<ManifestAsset>? Assets { get; set; }
}

/// <summary>A file of the package: the path that scripts and layouts name it by, and the name it is stored under.</summary>
public sealed class ManifestAsset
{
    public string? Hash { get; set; }

    public string? Path { get; set; }
}

public sealed class ManifestCharacter
{
    public string? Id { get; set; }

    public string? Name { get; set; }

    /// <summary>The character's place among those that a player can choose.</summary>
    public int AvatarIndex { get; set; }

    /// <summary>Who the character is, for players who choose one.</summary>
    public string? About { get; set; }

    /// <summary>"woman" or "man", which names are proposed for the character; nothing for both kinds.</summary>
    public string? Gender { get; set; }
}
