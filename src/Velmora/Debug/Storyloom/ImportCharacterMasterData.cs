using System.Globalization;

namespace Velmora.Debug.Storyloom;

/// <summary>Somebody of the story, and all the ways in which the stage can show them.</summary>
public sealed record ImportCharacterMasterData
{
    private static readonly TableFields<ImportCharacterImageData> ImageFields = new()
    {
        ["expression"] = (image, value) => image.expression_id = value.Need<int>(),
        ["imagePath"] = (image, value) => image.image = value.Text,
        ["style"] = (image, value) => image.style_id = value.Need<int>(),
        ["x"] = (image, value) => image.x = value.Need<float>(),
        ["y"] = (image, value) => image.y = value.Need<float>(),
        ["scale"] = (image, value) => image.scale = value.Need<float>(),
        ["layer"] = (image, value) => image.layer = value.Need<int>(),
    };

    private static readonly TableFields<ImportCharacterPositionData> PositionFields = new()
    {
        ["name"] = (position, value) => position.name = value.Text,
        ["x"] = (position, value) => position.x = value.Need<float>(),
        ["y"] = (position, value) => position.y = value.Need<float>(),
        ["scale"] = (position, value) => position.scale = value.Need<float>(),
        ["x-pt"] = (position, value) => position.x_pt = value.Need<float>(),
        ["y-pt"] = (position, value) => position.y_pt = value.Need<float>(),
        ["scale-pt"] = (position, value) => position.scale_pt = value.Need<float>(),
    };

    private static readonly TableFields<ImportCharacterMasterData> Fields = new()
    {
        ["characterId"] = (character, value) => character.Id = value.Need<int>(),
        ["nickName"] = (character, value) => character.NickName = value.Text,
        ["characterKey"] = (character, value) => character.CharacterKey = value.Text,
        ["myself"] = (character, value) => character.IsMySelf = value.Need<bool>(),
        ["expressions"] = (character, value) => character.Expressions =
            [.. value.Entries.Select(entry => new ImportExpressionData { ExpressionId = entry.Key, Name = entry.Value.Text })],
        ["styles"] = (character, value) => character.Styles =
            [.. value.Entries.Select(entry => new ImportStyleData { StyleId = entry.Key, Name = entry.Value.Text })],
        ["characterImages"] = (character, value) => character.ImageList =
            [.. value.Tables.Select(table => ImageFields.Fill(new ImportCharacterImageData(), table))],
        ["positions"] = (character, value) => character.PositionList =
            [.. value.Entries.Select(entry => PositionFields.Fill(new ImportCharacterPositionData { position_id = ToId(entry.Key) }, entry.Value.Table))],
    };

    public int Id { get; set; }

    public string? NickName { get; set; }

    public string? CharacterKey { get; set; }

    /// <summary>The one that the player is.</summary>
    public bool IsMySelf { get; set; }

    public List<ImportExpressionData>? Expressions { get; set; }

    public List<ImportStyleData>? Styles { get; set; }

    public List<ImportCharacterImageData>? ImageList { get; set; }

    public List<ImportCharacterPositionData>? PositionList { get; set; }

    /// <summary>The character that a table describes.</summary>
    /// <exception cref="InvalidDataException">A value is missing or of another kind.</exception>
    public static ImportCharacterMasterData FromTable(IReadOnlyDictionary<object, object?> table) =>
        Fields.Fill(new ImportCharacterMasterData { ImageList = [], PositionList = [], Expressions = [], Styles = [] }, table);

    /// <summary>The name by which scripts call the character: the chosen key, or the name without blanks.</summary>
    public string GetEffectiveKey() =>
        !string.IsNullOrEmpty(CharacterKey) ? CharacterKey : NickName!.Trim().Replace(' ', '_').Replace('\u3000', '_');

    private static int ToId(string text) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int id)
        ? id
        : throw new InvalidDataException($"\"{text}\" is no number of a position.");
}

public sealed record ImportExpressionData
{
    public string? ExpressionId { get; set; }

    public string? Name { get; set; }
}

public sealed record ImportStyleData
{
    public string? StyleId { get; set; }

    public string? Name { get; set; }
}

/// <summary>The picture of a character with one expression and in one outfit.</summary>
public sealed record ImportCharacterImageData
{
    public string? image { get; set; }

    public int expression_id { get; set; }

    public int style_id { get; set; }

    public float x { get; set; }

    public float y { get; set; }

    public float scale { get; set; }

    public int layer { get; set; }
}

/// <summary>A place where the character can stand.</summary>
public sealed record ImportCharacterPositionData
{
    public string? name { get; set; }

    public int position_id { get; set; }

    public float x { get; set; }

    public float y { get; set; }

    public float scale { get; set; }

    public float x_pt { get; set; }

    public float y_pt { get; set; }

    public float scale_pt { get; set; }
}
