namespace Velmora.Multiplayer.Steps;

/// <summary>
/// What a player shows of the common step that they are in. The partner sees only the newest value, so each says everything.
/// </summary>
public sealed record StepValue
{
    /// <summary>No pair ever comes so far; from a higher one nobody could count on.</summary>
    public const int HighestNumber = 1_000_000_000;

    public static StepValue None { get; } = new();

    /// <summary>Both players count their common steps alike.</summary>
    public int Number { get; init; }

    public StepPhase Phase { get; init; }

    /// <summary>The option that was taken, or how a challenge ended.</summary>
    public int Answer { get; init; }

    /// <summary>The taps so far, or what else goes with the answer.</summary>
    public int Detail { get; init; }

    public string Text { get; init; } = "";

    /// <summary>The player's flags as they were when the step began, as JSON.</summary>
    public string ChapterFlags { get; init; } = "";

    /// <summary>Those that outlive the chapter.</summary>
    public string EndFlags { get; init; } = "";

    /// <summary>Whether the player has come as far as a phase of a step, or farther.</summary>
    public bool HasReached(int number, StepPhase phase) => Number > number || (Number == number && Phase >= phase);
}
