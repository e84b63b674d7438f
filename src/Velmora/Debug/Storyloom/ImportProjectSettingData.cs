namespace Velmora.Debug.Storyloom;

/// <summary>All that a project consists of.</summary>
public sealed record ImportProjectSettingData
{
    public List<ImportCharacterMasterData> Characters { get; set; } = [];

    public List<ImportEpisodeMasterData> EpisodeList { get; set; } = [];

    public List<ImportResourceData> BackgroundResourceList { get; set; } = [];

    public List<ImportResourceData> CharacterResourceList { get; set; } = [];

    public List<ImportResourceData> AudioResourceList { get; set; } = [];

    public List<ImportLocalPlovraProductData> LocalProducts { get; set; } = [];
}

/// <summary>A file of the project; pictures have a size.</summary>
public sealed record ImportResourceData
{
    public string path { get; set; } = "";

    public float width { get; set; }

    public float height { get; set; }
}

/// <summary>Something that the story sells.</summary>
public sealed record ImportLocalPlovraProductData
{
    public string? Name { get; set; }

    public int StoryId { get; set; }

    public int ChapterId { get; set; }

    public int Consumable { get; set; }

    public int Ruby { get; set; }

    public int Ticket { get; set; }

    public int ProductType { get; set; }
}
