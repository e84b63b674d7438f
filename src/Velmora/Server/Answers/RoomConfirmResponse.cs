using Velmora.Data.User;
using Velmora.Wire;

namespace Velmora.Server.Answers;

/// <summary>Whether a play can begin, and how far it has come.</summary>
public sealed record RoomConfirmResponse
{
    public enum ErrorKind
    {
        None = 0,
        Version = 1,
        SameUser = 2,
    }

    /// <summary>Whose game is too old.</summary>
    public enum ErrorTarget
    {
        None = 0,
        Self = 1,
        Partner = 2,
        All = 3,
    }

    /// <summary>Also names the play by its number.</summary>
    public required PlayerEndingData PlayerData { get; init; }

    /// <summary>The server keeps a place to go on from.</summary>
    public bool IsExistScenarioSaveData { get; init; }

    /// <summary>Why these two cannot play together; none when they can.</summary>
    public Problem? Error { get; init; }

    internal static RoomConfirmResponse Unpack(WireValue entry) => new()
    {
        PlayerData = entry.Find("player_data") is { } player ? PlayerEndingData.Unpack(player) : new(),
        IsExistScenarioSaveData = entry.BoolAt("is_exist_scenario_save_data"),
        Error = entry.Find("error") is { } error ? Problem.Unpack(error) : null,
    };

    /// <summary>Two texts to show, or whose game is too old.</summary>
    public sealed record Problem(ErrorKind Kind, ErrorTarget Target, string? TitleI18nKey, string? DescI18nKey)
    {
        internal static Problem Unpack(WireValue value)
        {
            WireValue? version = value.Find("version_check");
            WireValue? sameUser = value.Find("same_user");
            ErrorKind kind = sameUser is not null ? ErrorKind.SameUser : version is not null ? ErrorKind.Version : ErrorKind.None;
            return new(
                kind, (ErrorTarget)(version?.IntAt("error_type") ?? 0), sameUser?.TextAt("title_i18n_key"), sameUser?.TextAt("desc_i18n_key"));
        }
    }
}
