namespace Velmora.Core.Constants;

/// <summary>Flags that the story engine itself sets and scripts may ask for.</summary>
public static class ScenarioSystemVariableNames
{
    /// <summary>How a choice, lock or challenge of two ended. Both games know it for themselves, and hear of the partner's flags later.</summary>
    private static readonly string[] CommonResults = [ChoiceMatch, CryptographCorrect, CryptographTimeIsUp, QteResult, GameOver];

    public const string GameOver = "SYS_GAME_OVER";

    /// <summary>Whether both players of a pair chose the same.</summary>
    public const string ChoiceMatch = "SYS_CHOICE_MATCH";

    public const string CryptographCorrect = "SYS_CRYPTOGRAPH_CORRECT";
    public const string CryptographTimeIsUp = "SYS_CRYPTOGRAPH_TIME_IS_UP";
    public const string CharacterBranchFailed = "SYS_CHARACTER_BRANCH_FAILED";
    public const string PartnerFailureDisplayed = "SYS_PARTNER_FAILURE_DISPLAYED";
    public const string ChoiceSelectedId = "SYS_CHOICE_SELECTED_ID";
    public const string ConditionSuccessId = "SYS_CONDITION_SUCCESS_ID";

    /// <summary>The option taken in one choice, by chapter and command id.</summary>
    public const string ChoiceSelectedIdFormat = "SYS_CHOICE_SELECTED_ID_{0}_{1}";

    /// <summary>The branch taken in one condition, by chapter and command id.</summary>
    public const string ConditionSuccessIdFormat = "SYS_CONDITION_SUCCESS_ID_{0}_{1}";

    public const string QteResult = "SYS_QTE_RESULT";

    /// <summary>The statement that records a challenge as won.</summary>
    public const string QteSuccess = "SYS_QTE_RESULT=1";

    /// <summary>The flags that scripts may ask for. The first two also come with the numbers of a chapter and a command behind them.</summary>
    public static IReadOnlyList<string> All { get; } =
        [ChoiceSelectedId, ConditionSuccessId, .. CommonResults, CharacterBranchFailed, PartnerFailureDisplayed];

    /// <summary>Whether the engine sets a flag of this name.</summary>
    public static bool Has(string name) => All.Contains(name) || All.Take(2).Any(numbered => name.StartsWith($"{numbered}_", StringComparison.Ordinal));

    /// <summary>Whether a condition asks for the end of something that both players did.</summary>
    public static bool NamesCommonResult(string condition) =>
        Array.Exists(CommonResults, name => condition.Contains(name, StringComparison.Ordinal));
}
