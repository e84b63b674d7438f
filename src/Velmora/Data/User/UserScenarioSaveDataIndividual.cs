using Velmora.Data.Stories;
using Velmora.Wire;

namespace Velmora.Data.User;

/// <summary>What the server keeps about one player of a two-player story: the avatar, and the position reached.</summary>
public sealed class UserScenarioSaveDataIndividual
{
    /// <summary>Names the player to the partner's game.</summary>
    public string? MatchingIdentifier { get; set; }

    /// <summary>The name that the player gave the avatar.</summary>
    public string? CharaName { get; set; }

    public CharaResource Resource { get; set; }

    public int EpisodeId { get; set; }

    public int ChapterId { get; set; }

    public int CommandId { get; set; }

    public int SyncCommandId { get; set; }

    public int StoryId { get; set; }

    public int Serial { get; set; }

    public ScenarioFlags ChapterFlag { get; set; } = new();

    public static UserScenarioSaveDataIndividual Unpack(WireValue value) => new()
    {
        MatchingIdentifier = value.TextAt("matching_identifier"),
        CharaName = value.TextAt("chara_name"),
        Resource = value.TextAt("chara_resource_id") is { } resource ? CharaResource.Parse(resource) : default,
        EpisodeId = value.IntAt("episode_id"),
        ChapterId = value.IntAt("chapter_id"),
        CommandId = value.IntAt("command_id"),
        SyncCommandId = value.IntAt("sync_command_id"),
        StoryId = value.IntAt("story_id"),
        Serial = value.IntAt("serial"),
        ChapterFlag = ScenarioFlags.Parse(value.TextAt("chapter_flags")),
    };

    /// <summary>The story character that the avatar is.</summary>
    public string? GetCharacter() => Resource.Character;

    public string? GetLook() => Resource.Look;

    /// <summary>A story character and what it wears; as text, both with a comma between.</summary>
    public readonly record struct CharaResource(string? Character, string? Look)
    {
        public static CharaResource Parse(string text)
        {
            string[] parts = text.Split(',');
            return new CharaResource(parts[0], parts.ElementAtOrDefault(1) ?? "");
        }

        public string ToResourceId() => $"{Character},{Look}";
    }
}
