namespace Velmora.Scenario.Commands.Events;

/// <summary>Ends the script with the game-over page, which offers two check points to go on from.</summary>
public sealed class GameOverCommand(string revert, string skip) : EventCommand
{
    /// <summary>The system flags that a game over sets back to 0.</summary>
    public static IReadOnlyList<string> SystemFlagResets { get; } =
    [
        "SYS_GAME_OVER", "SYS_CHOICE_MATCH", "SYS_CRYPTOGRAPH_CORRECT", "SYS_CRYPTOGRAPH_TIME_IS_UP",
        "SYS_CHARACTER_BRANCH_FAILED", "SYS_PARTNER_FAILURE_DISPLAYED",
    ];

    /// <summary>Key of the check point that "continue" goes back to.</summary>
    public string Revert { get; } = revert;

    /// <summary>Key of the check point that "skip" goes on to.</summary>
    public string Skip { get; } = skip;

    public override string ToString() => $"Game Over revert:{Revert}, skip:{Skip}";
}
