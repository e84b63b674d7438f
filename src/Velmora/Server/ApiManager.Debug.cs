using Velmora.Server.Transport;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// For the developers' tools. A server that is not set up for them changes nothing.
public partial class ApiManager
{
    /// <summary>Deletes on the server what the player has done.</summary>
    public ServerAnswer RequestDebugInit() => Send([new("012001")]);

    /// <summary>Gives the player what a new one has.</summary>
    public ServerAnswer RequestDebugAssetInit() => Send([new("012002"), AccountStatus]);

    /// <summary>Gives rubies (5), tickets (7) or points (9).</summary>
    public ServerAnswer RequestDebugAssetGrant(int assetId, int count) =>
        Send([new("012003", ("asset_id", Digits(assetId)), ("asset_num", Digits(count))), AccountStatus]);

    public ServerAnswer<List<string>> RequestDebugPackageList() => Send(
        [new("012004")], answer => Need(answer, "012004").AsListOf(name => name.AsText() ?? ""));

    /// <summary>Moves the play to the start of a chapter.</summary>
    public ServerAnswer RequestDebugChapterJump(int plovraId, int episodeId, int chapterId, GroupScenarioIdentity? identity) => Send(
        [
            new(
                "012005",
                ("plovra_id", Digits(plovraId)),
                ("episode_id", Digits(episodeId)),
                ("chapter_id", Digits(chapterId)),
                ("player_id", Digits(PlayerId(identity))),
                ("partner_matching_identifiers", Partners(identity))),
            new("010009", ("partner_matching_identifiers", Partners(identity)), ("plovra_id", Digits(plovraId))),
            PlayRecords(identity, plovraId),
        ]);

    public ServerAnswer RequestDebugEndingOpen(int plovraId, IEnumerable<int> endingIds, GroupScenarioIdentity? identity) => Send(
        [
            new(
                "012007",
                ("plovra_id", Digits(plovraId)),
                ("player_id", Digits(PlayerId(identity))),
                ("ending_ids", WireValue.List(endingIds)),
                ("partner_matching_identifiers", Partners(identity))),
            PlayerData(identity, plovraId),
        ]);

    /// <summary>Leaves only these endings open, and the story as one that was cleared.</summary>
    public ServerAnswer RequestDebugTrueEndingOnlyOpenAndPrepareJumpTitle(
        int plovraId, IEnumerable<int> endingIds, GroupScenarioIdentity? identity)
    {
        (string, WireValue?) story = ("plovra_id", Digits(plovraId));
        (string, WireValue?) partners = ("partner_matching_identifiers", Partners(identity));
        return Send(
            [
                new("012006", story, partners),
                new("012007", story, ("ending_ids", WireValue.List(endingIds)), partners),
                new("012008", story, partners),
                PlayerData(identity, plovraId),
                PlayRecords(identity, plovraId),
            ]);
    }

    /// <summary>Forgets the player's answers to the questionnaires of a story.</summary>
    public ServerAnswer RequestClearQuestionnaire(int plovraId) => Send([new("012009", ("plovra_id", Digits(plovraId)))]);

    private static ApiCommand PlayerData(GroupScenarioIdentity? identity, int plovraId) => new(
        "010009", ("partner_matching_identifier", identity?.GetPartnerMatchingIdentifier() ?? ""), ("plovra_id", Digits(plovraId)));

    private static ApiCommand PlayRecords(GroupScenarioIdentity? identity, int plovraId) => new(
        "050019",
        ("plovra_id", Digits(plovraId)),
        ("player_id", Digits(PlayerId(identity))),
        ("partner_matching_identifiers", Partners(identity)));
}
