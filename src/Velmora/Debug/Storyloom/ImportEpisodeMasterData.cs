namespace Velmora.Debug.Storyloom;

public sealed record ImportEpisodeMasterData
{
    private static readonly TableFields<ImportEpisodeMasterData> Fields = new()
    {
        ["name"] = (episode, value) => episode.Name = value.Text,
        ["episode_id"] = (episode, value) => episode.EpisodeId = value.Need<int>(),
    };

    public string? Name { get; set; }

    public int EpisodeId { get; set; }

    public List<ImportChapterMasterData>? ChapterList { get; set; }

    /// <summary>The episode that a table describes. Its chapters come from elsewhere.</summary>
    /// <exception cref="InvalidDataException">A value is missing or of another kind.</exception>
    public static ImportEpisodeMasterData FromTable(IReadOnlyDictionary<object, object?> table) =>
        Fields.Fill(new ImportEpisodeMasterData(), table) with { ChapterList = [] };
}

public sealed record ImportChapterMasterData
{
    public int ChapterId { get; set; }

    public string? Name { get; set; }

    public string? Path { get; set; }

    public List<ImportSceneMasterData>? SceneList { get; set; }

    public List<ImportResourceData>? AudioResourceList { get; set; }

    public List<ImportResourceData>? BackgroundResourceList { get; set; }

    public List<ImportResourceData>? CharacterResourceList { get; set; }
}
