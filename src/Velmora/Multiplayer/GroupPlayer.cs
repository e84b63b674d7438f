using Velmora.Data.Stories;

namespace Velmora.Multiplayer;

/// <summary>One player of a room, as both games know them.</summary>
public sealed class GroupPlayer
{
    public ScenarioFlags EndFlags { get; } = new();

    public ScenarioFlags ChapterFlags { get; } = new();

    /// <summary>Flag statements that the partner has not been sent yet.</summary>
    public List<string> PendingEndFlagStatements { get; } = [];

    public List<string> PendingChapterFlagStatements { get; } = [];

    public void ApplyFlagStatements(IEnumerable<string>? endStatements, IEnumerable<string>? chapterStatements)
    {
        foreach (string statement in endStatements ?? [])
            EndFlags.Apply(statement);

        foreach (string statement in chapterStatements ?? [])
            ChapterFlags.Apply(statement);
    }
}
