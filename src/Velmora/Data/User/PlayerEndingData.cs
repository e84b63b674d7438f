using Velmora.Data.Stories;

namespace Velmora.Data.User;

/// <summary>How far a player has come with the endings of a story, as the server says.</summary>
public sealed class PlayerEndingData
{
    public int PlayerId { get; set; }

    public ScenarioFlags EndFlags { get; set; } = new();

    public ScenarioFlags ChapterFlags { get; set; } = new();

    public bool IsClear { get; set; }

    /// <summary>An ending was opened that the player has not been shown yet.</summary>
    public bool IsEndingNew { get; set; }

    public List<int> OpenEndingIds { get; set; } = [];
}
