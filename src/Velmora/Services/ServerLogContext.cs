using Velmora.Core.Constants;

namespace Velmora.Services;

/// <summary>What the server's event log wants to know about the player's situation, written where it happens.</summary>
public static class ServerLogContext
{
    static ServerLogContext() => GameLoop.Resetting += () =>
    {
        ResetChoiceContext();
        PausedAutoMode = SelfBranchFailed = PartnerBranchFailed = false;
        ChoicePlayType = default;
        IsTimeLimit = IsNumberLimit = IsFlagAppearance = 0;
        SelectId = IsSelect = PlayerAnswer = MemberPlayerAnswer = null;
    };

    public static bool PausedAutoMode { get; set; }

    /// <summary>How the open choice is played.</summary>
    public static PlayType ChoicePlayType { get; set; }

    /// <summary>1 when the choice has a time limit.</summary>
    public static int IsTimeLimit { get; set; }

    /// <summary>1 when the choice has lives.</summary>
    public static int IsNumberLimit { get; set; }

    /// <summary>1 when an option of the choice has a flag.</summary>
    public static int IsFlagAppearance { get; set; }

    /// <summary>True once the player tapped an option.</summary>
    public static bool ChoiceSelected { get; set; }

    /// <summary>The option taken, as the script names it.</summary>
    public static string? SelectId { get; set; }

    /// <summary>"1" when this player chose, "0" when only the partner did.</summary>
    public static string? IsSelect { get; set; }

    /// <summary>True while the result of a dial lock waits to be logged.</summary>
    public static bool CodeResultPending { get; set; }

    public static string? PlayerAnswer { get; set; }

    public static string? MemberPlayerAnswer { get; set; }

    /// <summary>This player's answers to the dial lock since the last log.</summary>
    public static List<string> Answers { get; set; } = [];

    public static bool SelfBranchFailed { get; set; }

    public static bool PartnerBranchFailed { get; set; }

    /// <summary>Forgets the last choice or dial lock.</summary>
    public static void ResetChoiceContext()
    {
        CodeResultPending = false;
        ChoiceSelected = false;
        Answers = [];
    }
}
