namespace Velmora.Scenario.Commands;

/// <summary>Sets whole groups of system flags back to 0.</summary>
public sealed class ResetExpressionCommand : EventCommand
{
    public static IReadOnlyList<string> ChoiceFlags { get; } = ["SYS_GAME_OVER", "SYS_CHOICE_MATCH"];

    public static IReadOnlyList<string> CryptographFlags { get; } = ["SYS_CRYPTOGRAPH_CORRECT", "SYS_CRYPTOGRAPH_TIME_IS_UP"];

    public static IReadOnlyList<string> QteFlags { get; } = ["SYS_QTE_RESULT"];

    public static IReadOnlyList<string> CharacterBranchFlags { get; } =
        ["SYS_CHARACTER_BRANCH_FAILED", "SYS_PARTNER_FAILURE_DISPLAYED"];

    public bool Choice { get; init; }

    /// <summary>Resets the challenge results too.</summary>
    public bool Cryptograph { get; init; }

    public bool CharacterBranch { get; init; }

    public override string ToString() => Label("RESET EXPRESSION : "
        + (Choice ? "Choice " : "") + (Cryptograph ? "Cryptograph " : "") + (CharacterBranch ? "CharacterBranch " : ""));
}
