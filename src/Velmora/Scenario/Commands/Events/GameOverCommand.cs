namespace Velmora.Scenario.Commands.Events;

/// <summary>Ends the script with the game-over page, which offers two check points to go on from.</summary>
public sealed class GameOverCommand(string revert, string skip, string reason = "") : EventCommand
{
    /// <summary>The system flags that a game over sets back to 0.</summary>
    public static IReadOnlyList<string> SystemFlagResets { get; } =
        [.. ResetExpressionCommand.ChoiceFlags, .. ResetExpressionCommand.CryptographFlags, .. ResetExpressionCommand.CharacterBranchFlags];

    /// <summary>Key of the check point that "continue" goes back to.</summary>
    public string Revert { get; } = revert;

    /// <summary>Key of the check point that "skip" goes on to.</summary>
    public string Skip { get; } = skip;

    /// <summary>Says what went wrong; may be empty.</summary>
    public string Reason { get; } = reason;

    public override string ToString() => $"Game Over revert:{Revert}, skip:{Skip}";
}
