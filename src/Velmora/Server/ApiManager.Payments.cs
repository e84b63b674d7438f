using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Data.User.Answers;
using Velmora.Multiplayer;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Services;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// Game overs, endings, and whatever else costs or gives rubies and tickets.
public partial class ApiManager
{
    /// <summary>Opens a game over. The answer tells what it costs to go on.</summary>
    public void RequestGameOverEntry(
        GroupScenarioIdentity? identity, int plovraId, Action<GameOverEntryResponse>? onSuccess, Action? onFailed = null) =>
        Send([OfPlay("050026", identity, plovraId)], GameOverEntryResponse.Unpack, onSuccess, onFailed);

    /// <summary>Pays for another try after a game over.</summary>
    public void RequestGameOverContinue(
        GroupScenarioIdentity? identity, int plovraId, Action? onSuccess = null, Action? onFailed = null) => SendRecovery(
            "050027", ServerLogContext.UseKind.Continue, ServerLogContext.GameOverAction.Continue, identity, plovraId, onSuccess, onFailed);

    /// <summary>Pays for passing over what led to a game over.</summary>
    public void RequestGameOverSkip(
        GroupScenarioIdentity? identity, int plovraId, Action? onSuccess = null, Action? onFailed = null) => SendRecovery(
            "050028", ServerLogContext.UseKind.Skip, ServerLogContext.GameOverAction.Skip, identity, plovraId, onSuccess, onFailed);

    /// <summary>Gives up after a game over.</summary>
    public void RequestGameOverRestart(
        GroupScenarioIdentity? identity, int plovraId, int episodeId, Action? onSuccess = null, Action? onFailed = null) =>
        Send([OfPlay("050029", identity, plovraId, ("episode_id", episodeId))], onSuccess, onFailed);

    /// <summary>Asks for the endings of a story; none when it has none. A server that is away has told of them before.</summary>
    public void RequestGetEndingList(
        int playerId, UserScenarioSaveData save, Action<EndingListResponse?>? onSuccess, Action? onFailed = null)
    {
        Send([OfEndings("050023", playerId, save)], EndingListResponse.Unpack, onSuccess, Remember, ApiHeaders.Quiet);

        void Remember()
        {
            EndingListResponse? known = null;
            KeptAnswers.Read(kept => known = EndingListResponse.Unpack(kept));
            if (known is null)
                onFailed?.Invoke();
            else
                onSuccess?.Invoke(known);
        }
    }

    /// <summary>Opens an ending with rubies.</summary>
    public void RequestOpenEnding(
        int endingId, int playerId, UserScenarioSaveData save, Action? onSuccess = null, Action? onFailed = null)
    {
        ServerLogContext.UseSituation = ServerLogContext.UseKind.EndingChoices;
        Pay(
            [
                OfEndings("050025", playerId, save, ("ending_id", Digits(endingId)), ("analytics_datas", ServerLogRecord.RubyUse())),
                AccountStatus,
            ],
            onSuccess,
            onFailed);
    }

    /// <summary>Tells that the player has seen the endings that were opened.</summary>
    public void RequestDisplayedEndingList(
        GroupScenarioIdentity? identity, int plovraId, Action? onSuccess = null, Action? onFailed = null) => Send(
            [
                OfPlay("050024", identity, plovraId),
                new("010009", ("partner_matching_identifiers", Partners(identity)), ("player_id", PlayerId(identity)), ("plovra_id", plovraId)),
            ],
            onSuccess,
            onFailed);

    /// <summary>Gives rubies or tickets to the partner.</summary>
    public void RequestPresentAsset(
        string? partnerMatchingIdentifier,
        int plovraId,
        int assetGroupId,
        int count,
        Action? onSuccess = null,
        Action? onFailed = null) => Pay(
            [
                new(
                    "060007",
                    ("partner_matching_identifier", partnerMatchingIdentifier),
                    ("plovra_id", Digits(plovraId)),
                    ("asset_group_id", Digits(assetGroupId)),
                    ("present_num", Digits(count)),
                    ("analytics_datas", ServerLogRecord.MenuPresent())),
                AccountStatus,
            ],
            onSuccess,
            onFailed);

    /// <summary>Asks what an episode sells, and what of it the player has.</summary>
    public void RequestLocalProductList(
        GroupScenarioIdentity? identity, int plovraId, int episodeId, Action? onSuccess = null, Action? onFailed = null) =>
        Send([LocalProducts(identity, plovraId, episodeId)], onSuccess, onFailed);

    /// <summary>Buys something within a story. It has succeeded when the player has it afterwards.</summary>
    public void RequestLocalPurchase(
        GroupScenarioIdentity? identity, LocalProductData product, int count, Action? onSuccess = null, Action? onFailed = null)
    {
        ApiCommand[] refresh = [LocalProducts(identity, product.PlovraId, product.EpisodeId), AccountStatus];
        if (!GameManager.Instance.IsSolo && identity?.PartnerMatchingIdentifiers is not { Count: > 0 })
        {
            // There is nobody to buy it with.
            Send(refresh, onFailed, onFailed);
            return;
        }

        var purchase = new ApiCommand(
            "080002",
            ("plovra_id", product.PlovraId),
            ("episode_id", product.EpisodeId),
            ("product_key", product.Key),
            ("product_num", count),
            ("player_id", Digits(PlayerId(identity))),
            ("partner_matching_identifier", Partners(identity)),
            ("analytics_datas", ServerLogRecord.RubyUse()));

        Pay([purchase, .. refresh], Check, onFailed);

        // The answer may have said nothing that could be read, and nobody should pay twice.
        void Check()
        {
            if (IsOwned())
                onSuccess?.Invoke();
            else
                Send(refresh, () => (IsOwned() ? onSuccess : onFailed)?.Invoke(), onFailed);
        }

        bool IsOwned() => UserDataManager.Instance.GetLocalProductNum(product) > 0;
    }

    /// <summary>
    /// Whether something may have a price that nobody knows, because the server was away from the start. The player hears of it then.
    /// </summary>
    public static bool HasUnknownPrice(string key, LocalProductData? product) => key.Length > 0 && product is null && TellThatServerIsAway();

    /// <summary>Claims the bonus for a video that was watched from the menu: the group of what is given, and how much.</summary>
    public void RequestVideoBonus(Action<int, int>? onSuccess, Action? onFailed = null)
    {
        ServerLogContext.IsSituation = ServerLogContext.PurchaseSituation.VideoBonus;
        SendVideo("050018", [], [AccountStatus], onSuccess, onFailed, headers: null);
    }

    /// <summary>The same for a video that was offered behind a chapter.</summary>
    public void RequestScenarioTicketBonusAdRequest(
        int plovraId, int episodeId, int chapterId, Action<int, int>? onSuccess, Action? onFailed = null)
    {
        ServerLogContext.IsSituation = ServerLogContext.PurchaseSituation.ScenarioVideoBonus;
        (string, WireValue?)[] chapter =
            [("plovra_id", Digits(plovraId)), ("episode_id", Digits(episodeId)), ("chapter_id", Digits(chapterId))];
        SendVideo("050021", chapter, [], onSuccess, onFailed, ApiHeaders.Progress);
    }

    public void RequestMiniGameStart(Action<AdRewardResult>? onSuccess, Action? onFailed = null) =>
        Send([new("013001"), AccountStatus], answer => AdRewardResult.Unpack(Need(answer, "013001")), onSuccess, onFailed);

    public void RequestMiniGameAdBonus(Action<PointResult>? onSuccess, Action? onFailed = null) =>
        Send([new("013002"), AccountStatus], answer => PointResult.Unpack(Need(answer, "013002")), onSuccess, onFailed);

    private static bool TellThatServerIsAway()
    {
        if (!NetworkManager.IsServerLeft)
            return false;

        GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N("OFFLINE_PRICE"), MasterDataManager.I18N("TITLE_ERROR"), null);
        return true;
    }

    private static ApiCommand OfEndings(string id, int playerId, UserScenarioSaveData save, params (string, WireValue?)[] others) => new(
        id,
        [
            ("partner_matching_identifier", save.PartnerMatchingIdentifier),
            ("player_id", Digits(playerId)),
            ("plovra_id", Digits(save.PlovraID)),
            .. others,
        ]);

    private static ApiCommand LocalProducts(GroupScenarioIdentity? identity, int plovraId, int episodeId) => new(
        "080001",
        ("player_id", Digits(PlayerId(identity))),
        ("partner_matching_identifiers", Partners(identity)),
        ("plovra_id", Digits(plovraId)),
        ("episode_id", Digits(episodeId)));

    private void SendRecovery(
        string id,
        ServerLogContext.UseKind use,
        ServerLogContext.GameOverAction action,
        GroupScenarioIdentity? identity,
        int plovraId,
        Action? onSuccess,
        Action? onFailed)
    {
        ServerLogContext.UseSituation = use;
        ServerLogContext.RecoverAction = action;
        var command = new ApiCommand(
            id,
            ("partner_matching_identifiers", Optional(identity?.PartnerMatchingIdentifiers)),
            ("player_id", PlayerId(identity)),
            ("plovra_id", Digits(plovraId)),
            ("analytics_datas", ServerLogContext.UseType is ServerLogContext.CurrencyType.Ruby ? ServerLogRecord.RubyUse() : ServerLogRecord.TicketUse()),
            ("analytics_datas_story_game_over", ServerLogRecord.StoryGameOver()));

        Pay([command, AccountStatus], Finish, onFailed);

        // A second attempt still has to tell why the game was over.
        void Finish()
        {
            ServerLogContext.ResetGameOverLog();
            onSuccess?.Invoke();
            ServerLogSender.SendStoryChapterRestart(sendBoth: false);
        }
    }

    private void SendVideo(
        string id,
        (string, WireValue?)[] chapter,
        ApiCommand[] others,
        Action<int, int>? onSuccess,
        Action? onFailed,
        Dictionary<string, string>? headers)
    {
        bool isInRoom = GroupScenarioManager.FindInstance() is { IsJoinedRoom: true };
        var command = new ApiCommand(
            id,
            [
                .. chapter,
                ("player_id", isInRoom ? ServerLogContext.PlayerId : 0),
                ("partner_matching_identifiers", Optional(isInRoom ? ServerLogContext.PartnerMatchingIdentifiers : null)),
                ("analytics_datas", ServerLogRecord.TicketPurchase()),
            ]);

        Send(
            [command, .. others],
            answer => answer.Find(id) is { } bonus
                ? (Group: Need(bonus, "asset_group_id").AsInt(), Count: Need(bonus, "asset_num").AsInt())
                : default,
            bonus => onSuccess?.Invoke(bonus.Group, bonus.Count),
            onFailed,
            headers);
    }

    /// <summary>
    /// Sends what costs something. Once the server has accepted it, it has been paid for: an answer that cannot be read is a
    /// fault to report, but no reason to pay again.
    /// </summary>
    private void Pay(IEnumerable<ApiCommand> commands, Action? onSuccess, Action? onFailed)
    {
        if (TellThatServerIsAway())
        {
            onFailed?.Invoke();
            return;
        }

        SendRequest(commands, Finish, onFailed);

        void Finish(WireValue answer)
        {
            try
            {
                AnswerStores.Store(answer);
            }
            catch (FormatException fault)
            {
                Log.Exception(fault);
            }

            Call(_ => onSuccess?.Invoke(), true);
        }
    }
}
