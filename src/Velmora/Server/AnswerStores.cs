using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Services.Analytics;
using Velmora.UI.Game;
using Velmora.Wire;

namespace Velmora.Server;

/// <summary>Who keeps what the server says to a command, whichever batch that was part of.</summary>
internal static class AnswerStores
{
    // The account comes first: play records are told apart by it.
    private static readonly (string Id, Action<WireValue> Store)[] Stores =
    [
        ("010001", value => User.ResponseLoginBonus(value)),
        ("050001", value => User.ResponseUserStatusRequest(value)),
        ("020009", value => User.ResponseAdConfig(value)),
        ("010004", value => User.ResponseAdURL(value)),
        ("010005", value => User.ResponseInviteData(value)),
        ("010007", value => User.ResponseVideoBonus(value)),
        ("010009", value => User.ResponseUserPlayerData(value)),
        ("050017", value => User.ResponseEpisodeBonus(value)),
        ("050019", value => User.ResponseUserScenarioSaveDataIndividual(value)),
        ("010006", value => Master.ResponseConstantList(value)),
        ("020004", value => Master.ResponsePlovraList(value)),
        ("020001", value => Master.SetPlovraMasterData(PlovraMasterData.Unpack(value))),
        ("070001", value => Master.ResponseLanguageList(value)),
        ("070002", value => Master.ResponseI18NList(value)),
        ("060001", value => Master.ResponseShopProductList(value)),
        ("060002", value => Master.ResponseExchangeProductList(value)),
        ("080001", value => Master.ResponseLocalProductList(value)),
        ("020002", value => Master.ResponsePlovraResource(value)),
        ("020005", value => Master.ResponsePlovraSearch(value)),
        ("020007", value => Master.ResponseArchivedManifest(value)),
        ("050005", value => GameManager.Instance.ResponseSaveData(value.AsListOf(UserSaveData.Unpack))),
        ("050014", value => GameManager.Instance.ResponsePlovraSaveData(value.AsListOf(UserPlovraSaveData.Unpack))),
        ("050023", value => Master.ResponseEndingList(value)),
        ("050034", ReadPenalty),
        ("050036", value => AnalyticsRecorder.UserId = value.AsText()),
    ];

    private static UserDataManager User => UserDataManager.Instance;

    private static MasterDataManager Master => MasterDataManager.Instance;

    /// <exception cref="FormatException">A part of the answer has a wrong kind.</exception>
    public static void Store(WireValue answer)
    {
        foreach ((string id, Action<WireValue> store) in Stores)
        {
            if (answer.Find(id) is { } value)
                store(value);
        }

        KeptAnswers.Keep(answer);
    }

    private static void ReadPenalty(WireValue value)
    {
        if (value.Find("penalty_num") is { } penalty && GameUIManager.FindInstance() is { } ui)
            ui.EventPenaltyNum = penalty.AsInt();
    }
}
