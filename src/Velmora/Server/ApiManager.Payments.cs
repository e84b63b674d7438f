using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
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
    /// <summary>The last present while nobody knows whether it was given, and what the player had before it.</summary>
    private PresentInDoubt? presentInDoubt;

    /// <summary>Opens a game over. The answer tells what it costs to go on.</summary>
    public ServerAnswer<GameOverEntryResponse> RequestGameOverEntry(GroupScenarioIdentity? identity, int plovraId) =>
        Send([OfPlay("050026", identity, plovraId)], GameOverEntryResponse.Unpack);

    /// <summary>Pays for another try after a game over.</summary>
    public ServerAnswer RequestGameOverContinue(GroupScenarioIdentity? identity, int plovraId) => SendRecovery(
        "050027", ServerLogContext.UseKind.Continue, ServerLogContext.GameOverAction.Continue, identity, plovraId);

    /// <summary>Pays for passing over what led to a game over.</summary>
    public ServerAnswer RequestGameOverSkip(GroupScenarioIdentity? identity, int plovraId) => SendRecovery(
        "050028", ServerLogContext.UseKind.Skip, ServerLogContext.GameOverAction.Skip, identity, plovraId);

    /// <summary>Gives up after a game over.</summary>
    public ServerAnswer RequestGameOverRestart(GroupScenarioIdentity? identity, int plovraId, int episodeId) =>
        Send([OfPlay("050029", identity, plovraId, ("episode_id", episodeId), RoundOfNewGame())]);

    /// <summary>Asks for the endings of a story; none when it has none. A server that is away has told of them before.</summary>
    public ServerAnswer<EndingListResponse?> RequestGetEndingList(int playerId, UserScenarioSaveData save)
    {
        return Run<ServerAnswer<EndingListResponse?>>(Ask);

        IEnumerator Ask(ServerAnswer<EndingListResponse?> answer)
        {
            ServerAnswer<EndingListResponse?> sent = Send([OfEndings("050023", playerId, save)], EndingListResponse.Unpack, ApiHeaders.Quiet);
            yield return sent;
            EndingListResponse? endings = sent.Value;
            if (!sent.IsAccepted)
                KeptAnswers.Read(kept => endings = EndingListResponse.Unpack(kept));

            if (sent.IsAccepted || endings is not null)
                answer.Accept(endings);
            else
                answer.EndAs(sent);
        }
    }

    /// <summary>Opens an ending with rubies.</summary>
    public ServerAnswer RequestOpenEnding(int endingId, int playerId, UserScenarioSaveData save)
    {
        ServerLogContext.UseSituation = ServerLogContext.UseKind.EndingChoices;
        return Pay(
            [
                OfEndings("050025", playerId, save, ("ending_id", Digits(endingId)), Round(), ("analytics_datas", ServerLogRecord.RubyUse())),
                AccountStatus,
            ]);
    }

    /// <summary>Tells that the player has seen the endings that were opened.</summary>
    public ServerAnswer RequestDisplayedEndingList(GroupScenarioIdentity? identity, int plovraId) => Send(
        [
            OfPlay("050024", identity, plovraId),
            new("010009", ("partner_matching_identifiers", Partners(identity)), ("player_id", PlayerId(identity)), ("plovra_id", plovraId)),
        ]);

    /// <summary>Gives rubies or tickets to the partner. Where the answer was lost, the next attempt first finds out whether they were given.</summary>
    public ServerAnswer RequestPresentAsset(string? partnerMatchingIdentifier, int plovraId, int assetGroupId, int count)
    {
        return Run<ServerAnswer>(Give);

        IEnumerator Give(ServerAnswer answer)
        {
            if (presentInDoubt is { } earlier && earlier.Partner == partnerMatchingIdentifier)
            {
                ServerAnswer status = Send([AccountStatus]);
                yield return status;
                if (!status.IsAccepted)
                {
                    answer.EndAs(status);
                    yield break;
                }

                presentInDoubt = null;
                if (WasGiven(earlier))
                {
                    // Who wants to give something else now sees first what is left.
                    if ((earlier.AssetGroupId, earlier.Count) == (assetGroupId, count))
                        answer.Accept();

                    yield break;
                }
            }

            var present = new PresentInDoubt(partnerMatchingIdentifier, assetGroupId, count, Balance(assetGroupId));
            presentInDoubt = present;
            ServerAnswer given = Pay(
                [
                    new(
                        "060007",
                        ("partner_matching_identifier", partnerMatchingIdentifier),
                        ("plovra_id", Digits(plovraId)),
                        ("asset_group_id", Digits(assetGroupId)),
                        ("present_num", Digits(count)),
                        ("analytics_datas", ServerLogRecord.MenuPresent())),
                    AccountStatus,
                ]);
            yield return given;
            answer.EndAs(given);
            if (given.IsAccepted)
            {
                presentInDoubt = null;
                yield break;
            }

            // Whatever the player buys from now on must not look like a present that was given.
            ServerAnswer now = Send([AccountStatus], ApiHeaders.Quiet);
            yield return now;
            if (now.IsAccepted && !WasGiven(present) && ReferenceEquals(present, presentInDoubt))
                presentInDoubt = null;
        }

        static bool WasGiven(PresentInDoubt present) => Balance(present.AssetGroupId) < present.Balance;

        static int Balance(int group) => UserDataManager.Instance.UserStatus.Balance(group == ShopProductData.Rubies);
    }

    /// <summary>Asks what an episode sells, and what of it the player has.</summary>
    public ServerAnswer RequestLocalProductList(GroupScenarioIdentity? identity, int plovraId, int episodeId, bool isQuiet = false) =>
        Send([LocalProducts(identity, plovraId, episodeId)], isQuiet ? ApiHeaders.Quiet : null);

    /// <summary>Buys something within a story. It has succeeded when the player has it afterwards.</summary>
    public ServerAnswer RequestLocalPurchase(GroupScenarioIdentity? identity, LocalProductData product, int count)
    {
        ApiCommand[] refresh = [LocalProducts(identity, product.PlovraId, product.EpisodeId), AccountStatus];
        if (!GameManager.Instance.IsSolo && identity?.PartnerMatchingIdentifiers is not { Count: > 0 })
        {
            // There is nobody to buy it with.
            return Run<ServerAnswer>(Refresh);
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

        return Run<ServerAnswer>(Buy);

        IEnumerator Refresh(ServerAnswer answer)
        {
            yield return Send(refresh);
            answer.Refuse();
        }

        IEnumerator Buy(ServerAnswer answer)
        {
            ServerAnswer paid = Pay([purchase, .. refresh]);
            yield return paid;

            // The answer may have said nothing that could be read, and nobody should pay twice.
            if (paid.IsAccepted && !IsOwned())
                yield return paid = Send(refresh);

            if (paid.IsAccepted && !IsOwned())
                answer.Refuse();
            else
                answer.EndAs(paid);
        }

        bool IsOwned() => UserDataManager.Instance.GetLocalProductNum(product) > 0;
    }

    /// <summary>
    /// Whether something may have a price that nobody knows, because the server was away from the start. The player hears of it then.
    /// </summary>
    public static bool HasUnknownPrice(string key, LocalProductData? product) => key.Length > 0 && product is null && TellThatServerIsAway();

    /// <summary>Claims the bonus for a video that was watched from the menu: the group of what is given, and how much.</summary>
    public ServerAnswer<(int Group, int Count)> RequestVideoBonus()
    {
        ServerLogContext.IsSituation = ServerLogContext.PurchaseSituation.VideoBonus;
        return SendVideo("050018", [], [AccountStatus], headers: null);
    }

    /// <summary>The same for a video that was offered behind a chapter.</summary>
    public ServerAnswer<(int Group, int Count)> RequestScenarioTicketBonusAdRequest(int plovraId, int episodeId, int chapterId)
    {
        ServerLogContext.IsSituation = ServerLogContext.PurchaseSituation.ScenarioVideoBonus;
        (string, WireValue?)[] chapter =
            [("plovra_id", Digits(plovraId)), ("episode_id", Digits(episodeId)), ("chapter_id", Digits(chapterId))];
        return SendVideo("050021", chapter, [], ApiHeaders.Progress);
    }

    public ServerAnswer<AdRewardResult> RequestMiniGameStart() =>
        Send([new("013001"), AccountStatus], answer => AdRewardResult.Unpack(Need(answer, "013001")));

    public ServerAnswer<PointResult> RequestMiniGameAdBonus() =>
        Send([new("013002"), AccountStatus], answer => PointResult.Unpack(Need(answer, "013002")));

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

    private ServerAnswer SendRecovery(
        string id,
        ServerLogContext.UseKind use,
        ServerLogContext.GameOverAction action,
        GroupScenarioIdentity? identity,
        int plovraId)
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

        return Pay([command, AccountStatus], Finish);

        // A second attempt still has to tell why the game was over.
        static void Finish()
        {
            ServerLogContext.ResetGameOverLog();
            ServerLogSender.SendStoryChapterRestart(sendBoth: false);
        }
    }

    private ServerAnswer<(int Group, int Count)> SendVideo(
        string id,
        (string, WireValue?)[] chapter,
        ApiCommand[] others,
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

        return Send(
            [command, .. others],
            answer => answer.Find(id) is { } bonus
                ? (Group: Need(bonus, "asset_group_id").AsInt(), Count: Need(bonus, "asset_num").AsInt())
                : default,
            headers);
    }

    /// <summary>
    /// Sends what costs something. Once the server has accepted it, it has been paid for: an answer that cannot be read is a
    /// fault to report, but no reason to pay again.
    /// </summary>
    private ServerAnswer Pay(IEnumerable<ApiCommand> commands, Action? then = null)
    {
        if (TellThatServerIsAway())
        {
            var refused = new ServerAnswer();
            refused.Refuse(isPlayerTold: true);
            return refused;
        }

        return SendRequest(commands, Finish, isPayment: true);

        bool Finish(WireValue answer)
        {
            try
            {
                AnswerStores.Store(answer);
            }
            catch (Exception fault)
            {
                Log.Exception(fault);
            }

            Call(then);
            return true;
        }
    }

    /// <param name="Partner">Who was to get it.</param>
    /// <param name="AssetGroupId">Rubies or tickets, in the shop's numbers.</param>
    /// <param name="Count">How many were to be given.</param>
    /// <param name="Balance">What the player had before.</param>
    private sealed record PresentInDoubt(string? Partner, int AssetGroupId, int Count, int Balance);
}
