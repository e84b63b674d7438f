using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.Stories;
using Velmora.Data.User.Answers;
using Velmora.Wire;

namespace Velmora.Data.User;

// What the server says of the player during a run. Only the account is kept on disk.
public sealed partial class UserDataManager
{
    /// <summary>The video network that an answer means when it names none.</summary>
    private const string UsualVideoNetwork = "secondary";

    private int finishedTutorial;
    private int existingPlayer;

    public EpisodeBonus LoginBonus { get; private set; }

    public EpisodeBonus EpisodeBonus { get; private set; }

    public bool IsPrimaryAdNetworkEnabled { get; private set; }

    public bool IsSecondaryAdNetworkEnabled { get; private set; }

    /// <summary>How many videos with a reward are left.</summary>
    public int VideoBonus { get; private set; }

    public bool IsVideoBonusAvailable => VideoBonus > 0;

    public string? VideoAdNetwork { get; private set; }

    /// <summary>Banners for other stories.</summary>
    public List<AdData> AdDataList { get; private set; } = [];

    /// <summary>The texts of an invitation; none when the server offers none.</summary>
    public InviteData? InviteData { get; private set; }

    public bool ExistInviteData => InviteData is not null;

    public EpisodeSchedule UserStoryStatus { get; private set; } = new();

    public GameBadgeInfo MiniGameStatus { get; private set; } = new();

    /// <summary>How far the player is with the endings of the chosen story; none until the server has told.</summary>
    public PlayerEndingData? PlayerData { get; set; }

    /// <summary>The player's own place on the server; none until it has told.</summary>
    public UserScenarioSaveDataIndividual? UserScenarioSaveDataIndividual { get; set; }

    public UserScenarioSaveDataIndividual? PartnerUserScenarioSaveDataIndividual { get; set; }

    public ClearBonus EpisodeClearBonusData { get; private set; }

    public ClearBonus EpisodeClearVideoBonusData { get; private set; }

    /// <summary>The ending that the last episode led to; 0 for none.</summary>
    public int EpisodeClearEndingInfo { get; private set; }

    /// <summary>The characters of the story that two players can be, in their order; none where the sides of the stage are the same for both.</summary>
    public string[]? CharacterNodeIds { get; set; }

    public bool GetIsFinishTutorial() => finishedTutorial > 0;

    public bool GetIsExistPlayer() => existingPlayer > 0;

    /// <summary>
    /// Whether the two players' characters change places. Scripts are written as the player of the one sees them who comes first, and the
    /// other one would stand on the other side.
    /// </summary>
    public bool ShouldSwapLocation() =>
        CharacterNodeIds is { } characters
        && Array.IndexOf(characters, UserScenarioSaveDataIndividual?.GetCharacter())
            > Math.Max(0, Array.IndexOf(characters, PartnerUserScenarioSaveDataIndividual?.GetCharacter()));

    /// <summary>Takes the account, and tells the player of points that came.</summary>
    public void ResponseUserStatusRequest(WireValue value)
    {
        int points = UserStatus.Point;
        UserStatus = UserStatus.Unpack(value);
        SaveUserStatusData();
        RememberLanguage();
        if (Memory.Language > 0 && Memory.Language == UserStatus.Lang)
        {
            Memory.Language = 0;
            SaveMemory();
        }

        int gain = UserStatus.Point - points;
        if (gain > 0 && MasterDataManager.ExistI18NKey("POINT_GET_COMPLETE"))
            OnNews?.Invoke(new News("", string.Format(MasterDataManager.I18N("POINT_GET_COMPLETE"), gain), null));
    }

    public void ResponseLoginBonus(WireValue value)
    {
        if (!value.IsMap)
            return;

        LoginBonus = value.Find("bonus") is { } bonus ? EpisodeBonus.Unpack(bonus) : LoginBonus;
        finishedTutorial = value.Find("is_finish_tutorial")?.AsInt() ?? finishedTutorial;
        existingPlayer = value.Find("is_exist_player")?.AsInt() ?? existingPlayer;
    }

    public void ResponseEpisodeBonus(WireValue value)
    {
        if (value.IsMap && value.Find("bonus") is { } bonus)
            EpisodeBonus = EpisodeBonus.Unpack(bonus);
    }

    public void ResponseAdConfig(WireValue value)
    {
        if (!value.IsMap)
            return;

        IsPrimaryAdNetworkEnabled = value.Find("is_admob_enabled")?.AsBool() ?? IsPrimaryAdNetworkEnabled;
        IsSecondaryAdNetworkEnabled = value.Find("is_secondary_enabled")?.AsBool() ?? IsSecondaryAdNetworkEnabled;
    }

    /// <summary>One of the videos that the login promised has brought its tickets.</summary>
    public void CountVideoBonus() => VideoBonus = Math.Max(0, VideoBonus - 1);

    public void ResponseVideoBonus(WireValue value)
    {
        VideoBonus = value.IsMap ? value.IntAt("bonus") : 0;
        VideoAdNetwork = (value.IsMap ? value.TextAt("deeplink") : null) ?? UsualVideoNetwork;
    }

    public void ResponseAdURL(WireValue value)
    {
        if (value.IsMap)
            AdDataList = value.Find("plovras")?.AsListOf(AdData.Unpack) ?? [];
    }

    public void ResponseInviteData(WireValue value) => InviteData = InviteData.Unpack(value);

    /// <summary>Reads when the next chapter opens from the whole answer to an episode's start.</summary>
    public void ResponseEpisodeSchedule(WireValue answers) =>
        UserStoryStatus = answers.Find("040002") is { } schedule ? EpisodeSchedule.Unpack(schedule) : new EpisodeSchedule { Available = true };

    /// <summary>Reads the mark of the mini-games from the whole answer to a login.</summary>
    public void ResponseMiniGameStatus(WireValue answers) =>
        MiniGameStatus = answers.Find("013003") is { } badge ? GameBadgeInfo.Unpack(badge) : new GameBadgeInfo();

    public void ResponseUserPlayerData(WireValue value) => PlayerData = PlayerEndingData.Unpack(value);

    /// <summary>Takes the progress that comes when a play is found or made; without one the known stays.</summary>
    public void SetPlayerData(PlayerEndingData? player) => PlayerData = player ?? PlayerData;

    /// <summary>Counts the endings of the chosen story that the server has not counted yet.</summary>
    public void CountKnownEndings()
    {
        PlayerData ??= new();
        foreach (PlayerMemory.Step end in Memory.Endings.Where(end => end.Package == AppUtility.GetPackageName()))
        {
            int ending = EndingOf(ScenarioFlags.Parse(end.ChapterFlags));
            if (PlayerData.OpenEndingIds.Contains(ending))
                continue;

            PlayerData.OpenEndingIds.Add(ending);
            PlayerData.IsEndingNew = true;
        }
    }

    /// <summary>Which ending the last chapter's flags name.</summary>
    public static int EndingOf(ScenarioFlags flags) => Math.Max(1, (int)flags.Get("CFLG_ending"));

    /// <summary>Takes the places of one or both players. A player whom the list leaves out keeps the known one.</summary>
    public void ResponseUserScenarioSaveDataIndividual(WireValue value)
    {
        foreach (UserScenarioSaveDataIndividual save in value.AsListOf(UserScenarioSaveDataIndividual.Unpack))
        {
            if (save.MatchingIdentifier == UserStatus.MatchingIdentifier)
                UserScenarioSaveDataIndividual = save;
            else
                PartnerUserScenarioSaveDataIndividual = save;
        }
    }

    /// <summary>Keeps what the end of an episode has brought until it was shown.</summary>
    public void SetGameClearInfo(ClearBonus clearBonus, ClearBonus videoBonus, int endingId) =>
        (EpisodeClearBonusData, EpisodeClearVideoBonusData, EpisodeClearEndingInfo) = (clearBonus, videoBonus, endingId);

    public void ClearGameClearInfo() => SetGameClearInfo(default, default, 0);
}
