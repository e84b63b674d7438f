using Velmora.Server.Transport;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// For the developers' tools. A server that is not set up for them changes nothing.
public partial class ApiManager
{
    /// <summary>Deletes on the server what the player has done.</summary>
    public void RequestDebugInit(Action? onSuccess = null, Action? onFailed = null) => Send([new("012001")], onSuccess, onFailed);

    /// <summary>Gives the player what a new one has.</summary>
    public void RequestDebugAssetInit(Action? onSuccess = null, Action? onFailed = null) =>
        Send([new("012002"), AccountStatus], onSuccess, onFailed);

    /// <summary>Gives rubies (5), tickets (7) or points (9).</summary>
    public void RequestDebugAssetGrant(int assetId, int count, Action? onSuccess = null, Action? onFailed = null) =>
        Send([new("012003", ("asset_id", Digits(assetId)), ("asset_num", Digits(count))), AccountStatus], onSuccess, onFailed);

    public void RequestDebugPackageList(Action<List<string>>? onSuccess, Action? onFailed = null) => Send(
        [new("012004")], answer => Need(answer, "012004").AsListOf(name => name.AsText() ?? ""), onSuccess, onFailed);

    /// <summary>Moves the play to the start of a chapter.</summary>
    public void RequestDebugChapterJump(
        int plovraId, int episodeId, int chapterId, GroupScenarioIdentity? identity, Action? onSuccess = null, Action? onFailed = null) => Send(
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
            ],
            onSuccess,
            onFailed);

    public void RequestDebugEndingOpen(
        int plovraId, IEnumerable<int> endingIds, GroupScenarioIdentity? identity, Action? onSuccess = null, Action? onFailed = null) => Send(
            [
                new(
                    "012007",
                    ("plovra_id", Digits(plovraId)),
                    ("player_id", Digits(PlayerId(identity))),
                    ("ending_ids", WireValue.List(endingIds)),
                    ("partner_matching_identifiers", Partners(identity))),
                PlayerData(identity, plovraId),
            ],
            onSuccess,
            onFailed);

    /// <summary>Leaves only these endings open, and the story as one that was cleared.</summary>
    public void RequestDebugTrueEndingOnlyOpenAndPrepareJumpTitle(
        int plovraId, IEnumerable<int> endingIds, GroupScenarioIdentity? identity, Action? onSuccess = null, Action? onFailed = null)
    {
        (string, WireValue?) story = ("plovra_id", Digits(plovraId));
        (string, WireValue?) partners = ("partner_matching_identifiers", Partners(identity));
        Send(
            [
                new("012006", story, partners),
                new("012007", story, ("ending_ids", WireValue.List(endingIds)), partners),
                new("012008", story, partners),
                PlayerData(identity, plovraId),
                PlayRecords(identity, plovraId),
            ],
            onSuccess,
            onFailed);
    }

    /// <summary>Forgets the player's answers to the questionnaires of a story.</summary>
    public void RequestClearQuestionnaire(int plovraId, Action? onSuccess = null, Action? onFailed = null) =>
        Send([new("012009", ("plovra_id", Digits(plovraId)))], onSuccess, onFailed);

    private static ApiCommand PlayerData(GroupScenarioIdentity? identity, int plovraId) => new(
        "010009", ("partner_matching_identifier", identity?.GetPartnerMatchingIdentifier() ?? ""), ("plovra_id", Digits(plovraId)));

    private static ApiCommand PlayRecords(GroupScenarioIdentity? identity, int plovraId) => new(
        "050019",
        ("plovra_id", Digits(plovraId)),
        ("player_id", Digits(PlayerId(identity))),
        ("partner_matching_identifiers", Partners(identity)));
}
