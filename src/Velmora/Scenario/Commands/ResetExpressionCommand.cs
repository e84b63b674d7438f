using static Velmora.Core.Constants.ScenarioSystemVariableNames;

namespace Velmora.Scenario.Commands;

/// <summary>Sets whole groups of system flags back to 0.</summary>
public sealed class ResetExpressionCommand : EventCommand
{
    public static IReadOnlyList<string> ChoiceFlags { get; } = [GameOver, ChoiceMatch];

    public static IReadOnlyList<string> CryptographFlags { get; } = [CryptographCorrect, CryptographTimeIsUp];

    public static IReadOnlyList<string> QteFlags { get; } = [QteResult];

    public static IReadOnlyList<string> CharacterBranchFlags { get; } = [CharacterBranchFailed, PartnerFailureDisplayed];

    public bool Choice { get; init; }

    /// <summary>Resets the challenge results too.</summary>
    public bool Cryptograph { get; init; }

    public bool CharacterBranch { get; init; }

    public override string ToString() => Label("RESET EXPRESSION : "
        + (Choice ? "Choice " : "") + (Cryptograph ? "Cryptograph " : "") + (CharacterBranch ? "CharacterBranch " : ""));
}
