namespace Velmora.Debug.Storyloom;

/// <summary>A page of a chapter: what is said, and what stands on the stage.</summary>
public sealed record ImportSceneMasterData
{
    private static readonly TableFields<ImportSceneMasterData> Fields = new()
    {
        ["scene_type"] = (scene, value) => scene.SceneTypeId = value.Need<int>(),
        ["page"] = (scene, value) => scene.PageId = value.Need<int>(),
        ["speaker"] = (scene, value) => scene.SpeakerId = value.Need<int>(),
        ["context"] = (scene, value) => scene.Context = value.Text,
        ["background"] = (scene, value) => scene.Background = value.Text,
        ["background_shader_id"] = (scene, value) => scene.BackgroundShaderId = value.Need<int>(),
        ["bgm"] = (scene, value) => scene.Bgm = value.Text,
        ["se"] = (scene, value) => scene.Se = value.Text,
        ["ruby"] = (scene, value) => scene.Ruby = value.Need<int>(),
        ["point"] = (scene, value) => scene.Point = value.Need<int>(),
        ["billing_id"] = (scene, value) => scene.BillingId = value.Text,
        ["transitionId"] = (scene, value) => scene.TransitionId = value.Need<int>(),
        ["rule_file"] = (scene, value) => scene.RulePath = value.Text,
        ["rule_original_file"] = (scene, value) => scene.RuleOriginalPath = value.Text,
        ["effectId"] = (scene, value) => scene.EffectId = value.Need<int>(),
        ["duration"] = (scene, value) => scene.Duration = value.Need<float>(),
        ["character_list"] = (scene, value) => scene.CharacterList = [.. value.Tables.Select(ImportCharacterStatus.FromTable)],
    };

    public bool EditorMode { get; set; }

    public int SceneTypeId { get; set; }

    public int StoryId { get; set; }

    public int PageId { get; set; }

    public int TicketNum { get; set; }

    public int SpeakerId { get; set; }

    /// <summary>What is said.</summary>
    public string? Context { get; set; }

    public string? Background { get; set; }

    public int BackgroundId { get; set; }

    public int BackgroundShaderId { get; set; }

    public string? Bgm { get; set; }

    public int Ruby { get; set; }

    public string? BillingId { get; set; }

    public int BgmId { get; set; }

    public string? Se { get; set; }

    public int SeId { get; set; }

    public int Point { get; set; }

    public int TransitionId { get; set; }

    public string? RulePath { get; set; }

    public int OriginalBackgroundId { get; set; }

    public string? RuleOriginalPath { get; set; }

    public int EffectId { get; set; }

    public float Duration { get; set; }

    public List<ImportCharacterStatus>? CharacterList { get; set; }

    /// <summary>The page that a table describes.</summary>
    /// <exception cref="InvalidDataException">A value is missing or of another kind.</exception>
    public static ImportSceneMasterData FromTable(IReadOnlyDictionary<object, object?> table) =>
        Fields.Fill(new ImportSceneMasterData { EditorMode = true, CharacterList = [] }, table);

    /// <summary>The text in one line, as scripts have it.</summary>
    public string GetEscapedContext() => Context!.Replace("\r\n", "¥n", StringComparison.Ordinal).Replace("\n", "¥n", StringComparison.Ordinal);
}
