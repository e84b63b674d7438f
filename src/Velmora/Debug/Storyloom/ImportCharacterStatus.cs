namespace Velmora.Debug.Storyloom;

/// <summary>How a character stands on a page.</summary>
public sealed record ImportCharacterStatus
{
    private static readonly TableFields<ImportCharacterStatus> Fields = new()
    {
        ["id"] = (status, value) => status.character_id = value.Need<int>(),
        ["animation_id"] = (status, value) => status.animation_id = value.Need<int>(),
        ["expression"] = (status, value) => status.expression_id = value.Need<int>(),
        ["style"] = (status, value) => status.character_style_id = value.Need<int>(),
        ["pos"] = (status, value) => status.position_id = value.Need<int>(),
        ["shader_id"] = (status, value) => status.shader_id = value.Need<int>(),
        ["duration"] = (status, value) => status.duration = value.Need<float>(),
    };

    public int character_id { get; set; }

    public int animation_id { get; set; }

    public int expression_id { get; set; }

    public int shader_id { get; set; }

    public int character_style_id { get; set; }

    public int position_id { get; set; }

    public float duration { get; set; }

    private (int, int, int, int, int, int) Ids => (character_id, animation_id, expression_id, shader_id, character_style_id, position_id);

    public static ImportCharacterStatus FromTable(IReadOnlyDictionary<object, object?> table) => Fields.Fill(new ImportCharacterStatus(), table);

    /// <summary>Durations are compared as numbers: what is no number equals nothing.</summary>
    public bool Equals(ImportCharacterStatus? other) => other is not null && Ids == other.Ids && duration == other.duration;

    public override int GetHashCode() =>
        character_id ^ animation_id ^ expression_id ^ shader_id ^ character_style_id ^ position_id
        ^ (duration == 0 ? 0 : BitConverter.SingleToInt32Bits(duration));
}
