using Velmora.Data.Stories;
using Velmora.Wire;

namespace Velmora.Data.User;

/// <summary>How far a player has come with the endings of a story, as the server says.</summary>
public sealed class PlayerEndingData
{
    /// <summary>The number of the play: one story as one player, or one pair of players, goes through it.</summary>
    public int PlayerId { get; set; }

    public ScenarioFlags EndFlags { get; set; } = new();

    public ScenarioFlags ChapterFlags { get; set; } = new();

    public bool IsClear { get; set; }

    /// <summary>An ending was opened that the player has not been shown yet.</summary>
    public bool IsEndingNew { get; set; }

    public List<int> OpenEndingIds { get; set; } = [];

    /// <summary>The round of the play that the player has begun.</summary>
    public int Round { get; set; }

    /// <summary>The one that the player or the partner has begun.</summary>
    public int LatestRound { get; set; }

    /// <summary>The ending to which that one leads; 0 when it began with the story's first line.</summary>
    public int LatestEnding { get; set; }

    /// <summary>Takes over what another record says. Both then share their flags and their list.</summary>
    public void CopyFrom(PlayerEndingData? other)
    {
        if (other is null)
            return;

        (PlayerId, IsClear, IsEndingNew) = (other.PlayerId, other.IsClear, other.IsEndingNew);
        (EndFlags, ChapterFlags, OpenEndingIds) = (other.EndFlags, other.ChapterFlags, other.OpenEndingIds);
        (Round, LatestRound, LatestEnding) = (other.Round, other.LatestRound, other.LatestEnding);
    }

    public static PlayerEndingData Unpack(WireValue value) => !value.IsMap ? new PlayerEndingData() : new()
    {
        PlayerId = value.IntAt("player_id"),
        EndFlags = ScenarioFlags.Parse(value.TextAt("end_flags")),
        ChapterFlags = ScenarioFlags.Parse(value.TextAt("chapter_flags")),
        IsClear = value.IntAt("is_clear") == 1,
        IsEndingNew = value.IntAt("is_ending_new") == 1,
        OpenEndingIds = value.Find("open_ending_ids")?.AsList()?.Select(id => id.AsInt()).ToList() ?? [],
        Round = value.IntAt("round"),
        LatestRound = value.IntAt("latest_round"),
        LatestEnding = value.IntAt("latest_ending_id"),
    };
}
