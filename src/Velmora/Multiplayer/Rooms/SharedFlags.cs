using Velmora.Data.Stories;
using Velmora.Multiplayer.Rooms.Values;

namespace Velmora.Multiplayer.Rooms;

/// <summary>
/// The flags of one player, of which the partner's game has a copy. Changes travel as the statements that made them; who comes back
/// gets all flags whole, because a single lost one would lead the two games different ways.
/// </summary>
public sealed class SharedFlags() : PlayerValue(RoomEventCode.Flag)
{
    private const int LongestStatement = 1000;
    private const int MostFlags = 10_000;

    private bool isWhole = true;

    public ScenarioFlags End { get; } = new();

    public ScenarioFlags Chapter { get; } = new();

    /// <summary>What the partner's copy has to do yet.</summary>
    public List<string> EndStatements { get; } = [];

    public List<string> ChapterStatements { get; } = [];

    public override bool IsSent => !isWhole && EndStatements.Count == 0 && ChapterStatements.Count == 0;

    /// <summary>Carries out a statement on the own flags, and has the partner's copy do the same.</summary>
    public void Change(string statement, bool isEnd)
    {
        (isEnd ? End : Chapter).Apply(statement);
        if (statement.Length <= LongestStatement)
            (isEnd ? EndStatements : ChapterStatements).Add(statement);
        else
            isWhole = true;
    }

    /// <summary>Takes over the flags with which an episode begins.</summary>
    public void Begin(ScenarioFlags end, ScenarioFlags chapter, bool replacesAll)
    {
        if (replacesAll)
        {
            End.Clear();
            Chapter.Clear();
        }

        Apply(End, AssignmentsOf(end));
        Apply(Chapter, AssignmentsOf(chapter));
        Repeat();
    }

    public override void MarkSent()
    {
        isWhole = false;
        EndStatements.Clear();
        ChapterStatements.Clear();
    }

    /// <summary>Has all flags sent, in place of everything that the partner's copy holds.</summary>
    public override void Repeat() => isWhole = true;

    public override EventContent Write() => isWhole
        ? EventContent.Of(AssignmentsOf(End), AssignmentsOf(Chapter), true)
        : EventContent.Of(EndStatements, ChapterStatements, false);

    public override void Read(EventContent content)
    {
        string[] endStatements = content.Get<string[]>(1);
        string[] chapterStatements = content.Get<string[]>(2);
        bool replacesAll = content.Get<bool>(3);
        if (endStatements.Concat(chapterStatements).FirstOrDefault(statement => statement.Length > LongestStatement) is { } tooLong)
            throw new FormatException($"A flag statement has {tooLong.Length} characters.");

        if (replacesAll)
        {
            End.Clear();
            Chapter.Clear();
        }

        Apply(End, endStatements);
        Apply(Chapter, chapterStatements);
    }

    private static string[] AssignmentsOf(ScenarioFlags flags) =>
        [.. flags.Numbers.Select(flag => ScenarioFlags.MakeAssignment(flag.Key, flag.Value))];

    private static void Apply(ScenarioFlags flags, string[] statements)
    {
        foreach (string statement in statements)
        {
            if (flags.Numbers.Count >= MostFlags)
                throw new FormatException($"There are more than {MostFlags} flags.");

            flags.Apply(statement);
        }
    }
}
