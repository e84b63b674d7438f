using System.Globalization;
using Velmora.Core.Constants;
using Velmora.Data.User;
using Velmora.Multiplayer;

namespace Velmora.Services;

/// <summary>
/// What the server's event log wants to know about the player's situation, written where it happens. What is not reset stays
/// until it is written again.
/// </summary>
public static partial class ServerLogContext
{
    static ServerLogContext() => GameLoop.Resetting += Reset;

    /// <summary>Why a game was over, as far as it is not seen from the choice.</summary>
    public enum GameOverReason
    {
        None = 0,
        ChoiceTimeUp = 1,
        MajorityChoiceTimeUp = 2,
        MajorityChoiceTimeUpLife0 = 3,
        CodeResultFailed = 4,
        CodeResultTimeUp = 5,
    }

    /// <summary>How the player goes on after a game over.</summary>
    public enum GameOverAction
    {
        Continue = 1,
        Skip = 2,
    }

    public enum CurrencyType
    {
        Ticket = 0,
        Ruby = 1,
    }

    /// <summary>How tickets were obtained.</summary>
    public enum PurchaseSituation
    {
        EventAlart = 11,
        Menu = 12,
        ScenarioVideoBonus = 21,
        VideoBonus = 22,
    }

    /// <summary>What rubies are spent on.</summary>
    public enum UseKind
    {
        PremiumChoices = 1,
        Hint = 2,
        Continue = 3,
        Skip = 4,
        EndingChoices = 5,
    }

    /// <summary>The number of the play; 0 before there is one.</summary>
    public static int PlayerId => GameManager.FindInstance()?.GroupScenarioIdentity?.PlayerId ?? 0;

    public static IReadOnlyList<string>? PartnerMatchingIdentifiers =>
        GameManager.FindInstance()?.GroupScenarioIdentity?.PartnerMatchingIdentifiers;

    /// <summary>What stands behind the last underscore of the room's name; packages may have some of their own.</summary>
    public static string RoomId => GroupScenarioManager.FindInstance() is { } manager
        ? manager.Client?.Room?.Number ?? ""
        : "_NONE_";

    public static string? ChapterId => ReadPlace(save => save.ChapterId, save => save.ChapterId);

    /// <summary>The command that the story has reached.</summary>
    public static string? PageId => ReadPlace(save => save.CommandId, save => save.CommandId);

    public static int IsAuto => PausedAutoMode ? 0 : 1;

    public static ServerLogAvatarInfo AvatarInfo => UserDataManager.FindInstance()?.UserScenarioSaveDataIndividual is { } own
        ? new() { Character = own.GetCharacter(), Look = own.GetLook(), Name = own.CharaName }
        : new();

    /// <summary>"1" to "5", as <see cref="GameOverReason"/> counts them; none when the game was not over.</summary>
    public static string? GameOverReasonCode => LastGameOverReason switch
    {
        GameOverReason.CodeResultFailed => "4",
        GameOverReason.CodeResultTimeUp => "5",
        _ => ChoicePlayType switch
        {
            PlayType.Solo or PlayType.SoloNoSync when IsTimeUp => "1",
            PlayType.Group when IsTimeUp => "2",
            PlayType.Group when IsNumberLimit == 1 && RemainLife == 0 => "3",
            _ => null,
        },
    };

    private static bool IsTimeUp => IsTimeLimit == 1 && RemainTime == 0;

    /// <summary>Forgets the last choice or dial lock.</summary>
    public static void ResetChoiceContext()
    {
        ChoiceTimeLimit = TargetTime = RemainLife = MissNum = 0;
        PlayerTicketUse = PlayerRubyUse = CodeRubyUse = 0;
        IsPremium = "0";
        CodeResultPending = ChoiceSelected = false;
        Answers = [];
    }

    public static void ResetGameOverReason() => LastGameOverReason = GameOverReason.None;

    /// <summary>Forgets why the last game was over.</summary>
    public static void ResetGameOverLog()
    {
        ResetGameOverReason();
        SelfBranchFailed = PartnerBranchFailed = false;
    }

    /// <summary>From the episode's save, or else from what the server keeps of the play.</summary>
    private static string? ReadPlace(Func<UserSaveData, int> ofSave, Func<UserScenarioSaveDataIndividual, int> ofRecord)
    {
        int? place = GameManager.FindInstance()?.LoadedSaveData is { } save
            ? ofSave(save)
            : UserDataManager.FindInstance()?.UserScenarioSaveDataIndividual is { } own ? ofRecord(own) : null;

        return place?.ToString(CultureInfo.InvariantCulture);
    }
}
