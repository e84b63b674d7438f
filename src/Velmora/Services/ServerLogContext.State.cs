using Velmora.Core.Constants;

namespace Velmora.Services;

// What is written down. Counts and amounts are 0 and texts none until then; answers to yes or no are "1" and "0".
public static partial class ServerLogContext
{
    public static PurchaseSituation IsSituation { get; set; }

    public static UseKind UseSituation { get; set; }

    /// <summary>What the player pays with after a game over.</summary>
    public static CurrencyType UseType { get; set; }

    public static bool PausedAutoMode { get; set; }

    /// <summary>1 after the player has opened another app to invite a friend.</summary>
    public static int ChatUse { get; set; }

    /// <summary>Two players have agreed to begin an episode again, which is still to be logged.</summary>
    public static bool RestartPending { get; set; }

    /// <summary>How the open choice is played.</summary>
    public static PlayType ChoicePlayType { get; set; }

    /// <summary>1 when the open choice has a time limit.</summary>
    public static int ChoiceTimeLimit { get; set; }

    /// <summary>That limit in seconds.</summary>
    public static int TargetTime { get; set; }

    /// <summary>Whole seconds left on the timer of the last event.</summary>
    public static int RemainTime { get; set; }

    /// <summary>"1" when this player chose, "0" when only the partner did.</summary>
    public static string? IsSelect { get; set; }

    /// <summary>The option taken, as the script names it.</summary>
    public static string? SelectId { get; set; }

    /// <summary>"1" when the option had to be paid for.</summary>
    public static string? IsPremium { get; set; }

    public static int PlayerTicketUse { get; set; }

    public static int PlayerRubyUse { get; set; }

    public static int RemainLife { get; set; }

    /// <summary>Lives lost.</summary>
    public static int MissNum { get; set; }

    /// <summary>1 when the script gives the choice a time limit.</summary>
    public static int IsTimeLimit { get; set; }

    /// <summary>1 when the choice has lives.</summary>
    public static int IsNumberLimit { get; set; }

    /// <summary>1 when an option of the choice has a flag.</summary>
    public static int IsFlagAppearance { get; set; }

    /// <summary>True once the player tapped an option.</summary>
    public static bool ChoiceSelected { get; set; }

    /// <summary>True while the result of a dial lock waits to be logged.</summary>
    public static bool CodeResultPending { get; set; }

    /// <summary>"1" when the dial lock was opened.</summary>
    public static string? IsCleared { get; set; }

    public static string? PlayerAnswer { get; set; }

    public static string? MemberPlayerAnswer { get; set; }

    /// <summary>This player's answers to the dial lock since the last log.</summary>
    public static List<string> Answers { get; set; } = [];

    /// <summary>1 when the first hint is open.</summary>
    public static int IsHint1 { get; set; }

    public static int IsHint2 { get; set; }

    public static int IsHint3 { get; set; }

    /// <summary>Rubies spent on hints.</summary>
    public static int CodeRubyUse { get; set; }

    /// <summary>"1" when the last quick-time event succeeded.</summary>
    public static string? QTEIsCleared { get; set; }

    public static string? QTEMemberIsCleared { get; set; }

    public static string? QTERemainTime { get; set; }

    public static string? QTELimitTime { get; set; }

    public static int RequiredTapNum { get; set; }

    public static int TapNum { get; set; }

    public static int MemberTapNum { get; set; }

    public static int TotalTapNum { get; set; }

    public static GameOverReason LastGameOverReason { get; set; }

    public static GameOverAction RecoverAction { get; set; }

    public static int GameOverTicketUse { get; set; }

    public static int GameOverRubyUse { get; set; }

    /// <summary>The story took the branch in which this player's character fails.</summary>
    public static bool SelfBranchFailed { get; set; }

    public static bool PartnerBranchFailed { get; set; }

    private static void Reset()
    {
        ResetChoiceContext();
        ResetGameOverLog();
        (IsSituation, UseSituation, UseType, RecoverAction, ChoicePlayType) = (default, default, default, default, default);
        PausedAutoMode = RestartPending = false;
        ChatUse = RemainTime = IsTimeLimit = IsNumberLimit = IsFlagAppearance = 0;
        IsHint1 = IsHint2 = IsHint3 = RequiredTapNum = TapNum = MemberTapNum = TotalTapNum = 0;
        GameOverTicketUse = GameOverRubyUse = 0;
        SelectId = IsSelect = IsPremium = IsCleared = PlayerAnswer = MemberPlayerAnswer = null;
        QTEIsCleared = QTEMemberIsCleared = QTERemainTime = QTELimitTime = null;
    }
}
