namespace Velmora.Debug.Storyloom;

/// <summary>What the authoring tool knows of a project as a whole.</summary>
public sealed record ProjectSettingData
{
    private const string Projects = "Projects/";

    /// <summary>The project whose settings the tool shows.</summary>
    public static ProjectSettingData? CurrentProjectOnSettingWin { get; set; }

    public string? ProjectRoot { get; set; }

    public string? PackageName { get; set; }

    /// <summary>Names the folders of the project, too.</summary>
    public string? Name { get; set; }

    public string? Lang { get; set; }

    public string? Version { get; set; }

    public string? EngineVersion { get; set; }

    /// <summary>Sounds with these endings are converted.</summary>
    public List<string> AudioConvertFrom { get; set; } = ["mp3", "m4a"];

    public string AudioConvertTo { get; set; } = "ogg";

    public string ResourcesFolder => $"{Projects}{Name}/Resources";

    public string ExportFolder => $"{Projects}{Name}/Export";

    public string OutputFolder => $"{Projects}{Name}/Output";
}
