using System.Text.Json.Serialization;
using Velmora.Core.Util.Files;

namespace Velmora.Data.User;

/// <summary>
/// Settings and small marks that belong to this device and never reach the server. The names are those of the file.
/// A number outside its range counts as missing.
/// </summary>
public sealed class UserLocalData
{
    /// <summary>The last second of the year 9999, since 1970.</summary>
    private const double LastSecond = 253_402_300_799;

    /// <summary>Players whose notice about a newly opened ending was shown.</summary>
    public List<int>? endingReleaseDisplayedPlayerIds;

    /// <summary>Whole seconds since 1970.</summary>
    public double LastLoginAt { get; set => field = value is >= 0 and <= LastSecond ? value : field; }

    /// <summary>When the player was last asked for a review, in seconds since 1970.</summary>
    public double LastPopupReviewAt { get; set => field = value is >= 0 and <= LastSecond ? value : field; }

    public bool IsReviewed { get; set; }

    public bool IsPlayed { get; set; }

    /// <summary>The player's name for the main character.</summary>
    public string DefaultName { get; set => field = value ?? field; } = "";

    /// <summary>The player has thought of that name. One that was only proposed follows the language.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool HasOwnName { get; set; }

    /// <summary>The player has chosen something since the story last asked.</summary>
    public bool IsChoiced { get; set; }

    public bool InGame { get; set; }

    /// <summary>The guide for new players is still to be shown, or was left before its end.</summary>
    public bool InTutorial { get; set; }

    /// <summary>The player wants to hear nothing, whatever the volumes are.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool IsMuted { get; set; }

    public float MainVolume { get; set => field = value is >= 0 and <= 1 ? value : field; } = 1;

    public float BGMVolume { get; set => field = value is >= 0 and <= 1 ? value : field; } = 0.5f;

    public float VoiceVolume { get; set => field = value is >= 0 and <= 1 ? value : field; } = 1;

    public float SFXVolume { get; set => field = value is >= 0 and <= 1 ? value : field; } = 0.5f;

    /// <summary>How opaque the text box is.</summary>
    public float DialogBoxAlpha { get; set => field = value is >= 0 and <= 1 ? value : field; } = 0.7f;

    public float AutoDialogSpeed { get; set => field = value is >= 0 and <= 1 ? value : field; } = 0.5f;

    public string? LangCode { get; set; }

    public bool LangCodeFirstSelection { get; set; }

    public int LastPlayedEpisodeId { get; set; }

    public int LastPlayedPlovraId { get; set; }

    public bool IsViewedBallonHelpPresent { get; set; }

    /// <summary>The balloon that explains play and stop was shown.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
    public bool IsViewedBallonHelpPauseStop { get; set; }

    public bool IsStoreReviewed { get; set; }

    /// <summary>Reads the file's text; nothing when it is damaged.</summary>
    public static UserLocalData? FromJson(string text) => JsonHelper.FromJson<UserLocalData>(text);

    public string ToJson() => JsonHelper.ToJson(this);

    public void AddEndingReleaseDisplayedPlayerId(int playerId)
    {
        endingReleaseDisplayedPlayerIds ??= [];

        if (!endingReleaseDisplayedPlayerIds.Contains(playerId))
            endingReleaseDisplayedPlayerIds.Add(playerId);
    }

    public bool IsEndingReleaseDisplayed(int playerId) => endingReleaseDisplayedPlayerIds?.Contains(playerId) ?? false;
}
