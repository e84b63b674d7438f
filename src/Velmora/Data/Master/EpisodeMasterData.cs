/*
 * Copies an episode out of the server's answer into plain settable properties, each read by Unpack
 * under its own wire key. Some wire keys differ from the property names, such as "desc" for
 * description and "episode_type" for EpisodeTypeId, so renaming a property leaves the wire format
 * untouched.
 */
using Velmora.Wire;

namespace Velmora.Data.Master;

/// <summary>An episode as the server lists it.</summary>
public sealed class EpisodeMasterData
{
    public int EpisodeId { get; set; }

    public string? key { get; set; }

    public string? title { get; set; }

    public string? description { get; set; }

    public int StoryId { get; set; }

    public int EpisodeTypeId { get; set; }

    public int ChapterNum { get; set; }

    public int PlovraId { get; set; }

    public static EpisodeMasterData Unpack(WireValue value) => new()
    {
        EpisodeId = value.IntAt("episode_id"),
        key = value.TextAt("key"),
        title = value.TextAt("title"),
        description = value.TextAt("desc"),
        StoryId = value.IntAt("story_id"),
        EpisodeTypeId = value.IntAt("episode_type"),
        ChapterNum = value.IntAt("chapter_num"),
        PlovraId = value.IntAt("plovra_id"),
    };
}
