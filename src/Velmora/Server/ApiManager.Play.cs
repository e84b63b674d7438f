using Velmora.Data.User;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Services;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// A play of a story, alone or with a partner: from its confirmation to the end of a chapter.
public partial class ApiManager
{
    private const string NoIds = "[]";

    /// <summary>Finds or makes the play of a player alone. Its number comes with the answer.</summary>
    public ServerAnswer<RoomConfirmResponse> RequestRoomConfirmSolo(int plovraId, string appVersion, string osType) => Send(
        [new("010008", ("plovra_id", Digits(plovraId)), ("app_version", appVersion), ("os_type", osType))],
        answer => StoreConfirmation(answer, partner: ""));

    /// <summary>Finds or makes the play of the two players in a room, unless they can't play together.</summary>
    public ServerAnswer<RoomConfirmResponse> RequestRoomConfirm(
        GroupScenarioIdentity? identity,
        int plovraId,
        string appVersion,
        string osType,
        string partnerAppVersion,
        string partnerOsType) => Send(
            [
                OfPlay(
                    "010008",
                    identity,
                    plovraId,
                    ("app_version", appVersion),
                    ("os_type", osType),
                    ("partner_app_version", partnerAppVersion),
                    ("partner_os_type", partnerOsType)),
            ],
            answer => StoreConfirmation(answer, identity?.GetPartnerMatchingIdentifier() ?? ""));

    /// <summary>Tells the name and the figure that the player has chosen.</summary>
    public ServerAnswer RequestAvaterChoice(
        GroupScenarioIdentity? identity,
        int plovraId,
        ServerLogAvatarInfo avatar,
        UserScenarioSaveDataIndividual.CharaResource resource) => Send(
            [
                OfPlay(
                    "010010",
                    identity,
                    plovraId,
                    ("chara_name", avatar.Name ?? ""),
                    ("chara_resource_id", resource.ToResourceId()),
                    ("analytics_datas", Optional(ServerLogRecord.AvatarSelect(avatar)))),
            ]);

    /// <summary>
    /// Begins a chapter, or the chapter that leads to an ending, and asks for all that it needs. A play that is resumed begins
    /// nothing.
    /// </summary>
    public ServerAnswer RequestGroupEpisodeStart(
        int plovraId,
        int episodeId,
        int chapterId,
        int endingId,
        GroupScenarioIdentity? identity,
        bool isResumed)
    {
        (string, WireValue?)[] story = [("plovra_id", Digits(plovraId))];
        (string, WireValue?)[] episode = [.. story, ("episode_id", Digits(episodeId))];
        (string, WireValue?)[] players = identity is null
            ? []
            : [("player_id", Digits(PlayerId(identity))), ("partner_matching_identifiers", Partners(identity))];

        List<ApiCommand> commands = [];
        if (endingId != 0)
            commands.Add(new("050033", [.. episode, ("ending_id", Digits(endingId)), .. players, Round(), ("analytics_datas", ServerLogRecord.TicketUse())]));
        else if (!isResumed)
            commands.Add(new("050031", [.. episode, ("chapter_id", Digits(chapterId)), .. players, ("analytics_datas", ServerLogRecord.TicketUse())]));

        commands.AddRange(
        [
            StoryPage,
            AccountStatus,
            new("080001", [.. episode, .. players]),
            new("010009", [("partner_matching_identifier", Optional(identity?.GetPartnerMatchingIdentifier())), .. story]),
            new("050019", [.. story, .. players]),
        ]);

        return Send(commands, StoreStart, ApiHeaders.Progress, Finish);

        void Finish()
        {
            ServerLogSender.SendStoryChapterStart();

            // The player may come to an ending while the server is away.
            RequestGetEndingList(PlayerId(identity), GameManager.Instance.LoadedScenarioSaveData);
        }
    }

    /// <summary>Saves how far the play has come.</summary>
    public ServerAnswer RequestGroupEpisodeSave(GroupScenarioIdentity? identity, GroupSaveType type, UserSaveData save, bool isQuiet = false)
    {
        List<ApiCommand> commands = [Progress(identity, save)];
        if (type is GroupSaveType.SyncCommandHost or GroupSaveType.ScenarioEndHost or GroupSaveType.GameOverHost)
            commands.Add(OfPlay("050022", identity, save.PlovraId, ("end_flags", GameManager.Instance.GetCommonEndFlags(save).ToJson()), ("chapter_branch_ids", NoIds), Round(save)));

        return Send(commands, isQuiet ? ApiHeaders.Quiet : ApiHeaders.Progress);
    }

    /// <summary>Ends a chapter. The answer names its bonuses, and the ending behind the last one.</summary>
    public ServerAnswer<GroupEpisodeClearResponse?> RequestGroupEpisodeClear(
        int plovraId,
        int episodeId,
        int chapterId,
        GroupScenarioIdentity? identity) => Send(
            [
                new(
                    "050030",
                    ("plovra_id", Digits(plovraId)),
                    ("episode_id", Digits(episodeId)),
                    ("chapter_id", Digits(chapterId)),
                    ("player_id", Digits(PlayerId(identity))),
                    ("partner_matching_identifier", Partners(identity)),
                    ("analytics_datas", ServerLogRecord.StoryEnd())),
            ],
            GroupEpisodeClearResponse.Unpack,
            ApiHeaders.Progress);

    /// <summary>Tells the server that two players begin a choice or a dial lock.</summary>
    public ServerAnswer RequestGroupEpisodeEventBegin(
        GroupScenarioIdentity? identity,
        UserSaveData save,
        bool isAnotherAct,
        string eventType) => Send(
            [OfPlay("050034", identity, save.PlovraId, ("is_another_act", isAnotherAct ? "1" : "0"), ("event_type", eventType))],
            ApiHeaders.Progress);

    /// <summary>Tells the server that the players are through with it, and saves their progress.</summary>
    public ServerAnswer RequestGroupEpisodeEventEnd(GroupScenarioIdentity? identity, UserSaveData save, bool isAnotherAct) => Send(
        [Progress(identity, save), OfPlay("050035", identity, save.PlovraId, ("is_another_act", isAnotherAct ? "1" : "0"))],
        ApiHeaders.Progress);

    /// <summary>Begins the story anew: the server forgets where the play stood.</summary>
    public ServerAnswer RequestStartOver(GroupScenarioIdentity? identity, int plovraId, int episodeId) =>
        Send([OfPlay("050032", identity, plovraId, ("episode_id", Digits(episodeId)), RoundOfNewGame())]);

    /// <summary>Asks how far the player has come with the endings; <see cref="UserDataManager.PlayerData"/> has it then, or what is known.</summary>
    /// <param name="save">The story, and with whom it is played.</param>
    /// <param name="isQuiet">False tells the player of a failure.</param>
    public ServerAnswer RequestGetPlayerData(UserScenarioSaveData save, bool isQuiet = true)
    {
        GameManager game = GameManager.Instance;
        string partner = game.IsSolo ? "" : save.PartnerMatchingIdentifier ?? "";
        return Send(
            [new("010009", ("partner_matching_identifier", partner), ("plovra_id", Digits(save.PlovraID)))],
            isQuiet ? ApiHeaders.Quiet : null,
            () => game.EnterPlay(UserDataManager.Instance.PlayerData?.PlayerId ?? 0, partner));
    }

    /// <summary>Some answers also tell what there is no more, by not naming it.</summary>
    private static bool StoreStart(WireValue answer)
    {
        UserDataManager.Instance.ResponseEpisodeSchedule(answer);
        return true;
    }

    private static RoomConfirmResponse StoreConfirmation(WireValue answer, string partner)
    {
        RoomConfirmResponse confirmation = RoomConfirmResponse.Unpack(Need(answer, "010008"));
        UserDataManager.Instance.SetPlayerData(confirmation.PlayerData);
        GameManager.FindInstance()?.EnterPlay(confirmation.PlayerData.PlayerId, partner);
        return confirmation;
    }

    /// <summary>The round that begins on the way to an ending, or in which a save lies.</summary>
    private static (string, WireValue?) Round(UserSaveData? save = null) => ("round", Digits(save?.Round ?? GameManager.Instance.Round));

    /// <summary>The round of a new game, which only two have to agree on.</summary>
    private static (string, WireValue?) RoundOfNewGame() => GameManager.Instance.IsSolo ? ("round", null) : Round();

    private static int PlayerId(GroupScenarioIdentity? identity) => identity?.PlayerId ?? 0;

    private static WireValue Partners(GroupScenarioIdentity? identity) => WireValue.List(identity?.PartnerMatchingIdentifiers ?? []);

    /// <summary>A command about a play, which most of them name in the same way.</summary>
    private static ApiCommand OfPlay(string id, GroupScenarioIdentity? identity, int plovraId, params (string, WireValue?)[] others) => new(
        id,
        [
            ("partner_matching_identifiers", Partners(identity)),
            ("player_id", PlayerId(identity)),
            ("plovra_id", Digits(plovraId)),
            .. others,
        ]);

    private static ApiCommand Progress(GroupScenarioIdentity? identity, UserSaveData save) => OfPlay(
        "050020",
        identity,
        save.PlovraId,
        ("command_id", Digits(save.CommandId)),
        ("sync_command_id", Digits(save.SyncCommandId)),
        ("episode_id", Digits(save.EpisodeId)),
        ("chapter_id", Digits(save.ChapterId)),
        ("serial", Digits(save.Serial)),
        ("chapter_flags", save.ChapterFlags.ToJson()),
        ("another_act_scenario_ids", NoIds),
        Round(save));
}
