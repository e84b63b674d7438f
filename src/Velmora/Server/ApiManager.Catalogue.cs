using Velmora.Data.Master.Products;
using Velmora.Data.User;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// The stories on offer and their files, the shop, and questionnaires.
public partial class ApiManager
{
    private static ApiCommand StoryPage => new("020001", ("package_name", AppUtility.GetPackageName()));

    private static ApiCommand[] ShopLists => [new("060001"), new("060002")];

    /// <summary>Asks which stories belong to this build: at most one for solo play and one for two players.</summary>
    public ServerAnswer<List<PlovraPackage>> RequestPlovraGroup(string packageName) => Send([new("020008", ("package_name", packageName))],
        answer => Need(answer, "020008").AsListOf(PlovraPackage.Unpack));

    public ServerAnswer RequestProductPage(int plovraId) => Send([new("020001", ("plovra_id", Digits(plovraId)))]);

    /// <summary>Asks once more for a story that could not be fetched, and for what it sells.</summary>
    public ServerAnswer RequestStoryAgain(GroupScenarioIdentity? identity, int plovraId, int episodeId) =>
        Send([new("020001", ("plovra_id", Digits(plovraId))), LocalProducts(identity, plovraId, episodeId)], ApiHeaders.Quiet);

    /// <summary>Asks where files of a story can be downloaded, by their hashes.</summary>
    public ServerAnswer RequestPlovraResource(int plovraId, string packageName, IReadOnlyCollection<string> hashes) => Send(
        [new("020002", ("hash_list", WireValue.List(hashes)), ("plovra_id", plovraId), ("package_name", packageName))],
        ApiHeaders.Quiet);

    /// <summary>Asks for an older edition of a story, which the list of its editions then holds.</summary>
    public ServerAnswer RequestArchivedManifest(int plovraId, int serial) =>
        Send([new("020007", ("plovra_id", Digits(plovraId)), ("serial", Digits(serial)))]);

    public ServerAnswer RequestPlovraSearch(string keyword) => Send([new("020005", ("keyword", keyword))]);

    /// <summary>Marks a story as a favourite one, or no longer.</summary>
    public ServerAnswer RequestPlovraFavorite(int plovraId, bool isFavorite) =>
        Send([new("020006", ("plovra_id", Digits(plovraId)), ("favorite_flg", Digits(isFavorite ? 1 : 0))), new("050003")]);

    /// <summary>Asks for the address of the story's page in the store; an empty text when it has none.</summary>
    public ServerAnswer<string> RequestStoreUrl() => Send(
        [new("010003", ("package_name", AppUtility.GetPackageName()), ("os_type", AppUtility.GetOsType()))],
        answer => answer.Find("010003")?.TextAt("url") ?? "");

    public ServerAnswer RequestShopProduct() => Send(ShopLists);

    /// <summary>Exchanges something that the player has for something else.</summary>
    public ServerAnswer RequestExchangeAsset(AssetExchangeData offer) => Send(
        [
            new(
                "060004",
                ("exchange_asset_group_id", Digits(offer.ExchangeAssetGroupId)),
                ("exchange_asset_num", Digits(offer.ExchangeAssetNum)),
                ("asset_id", Digits(offer.AssetId)),
                ("asset_num", Digits(offer.AssetNum))),
            AccountStatus,
        ]);

    /// <summary>Asks for a questionnaire; none when the server has no such one.</summary>
    public ServerAnswer<Questionnaire?> RequestGetQuestionnaire(int questionId) => Send(
        [new("010011", ("question_id", Digits(questionId)))],
        answer => answer.Find("010011") is { } entry ? Questionnaire.Read(entry) : null);

    /// <summary>Tells what the player has answered. The game keeps it too, and asks nobody the same again.</summary>
    public ServerAnswer RequestAnswerQuestionnaire(Questionnaire questionnaire)
    {
        var answers = new PlayerMemory.Answers { IsSkip = questionnaire.IsSkip, Data = questionnaire.WriteAnswers() };
        if (UserDataManager.FindInstance() is { } user)
        {
            user.Memory.Questionnaires[questionnaire.QuestionId] = answers;
            user.SaveMemory();
        }

        return RequestAnswerQuestionnaire(questionnaire.QuestionId, answers);
    }

    public ServerAnswer RequestAnswerQuestionnaire(int questionId, PlayerMemory.Answers answers) =>
        Send(
            [new("011007", ("question_id", Digits(questionId)), ("is_skip", answers.IsSkip), ("answer_data", answers.Data))]);
}
