using System.Collections;
using Velmora.Core.Constants.Server;
using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Server.Transport;
using Velmora.Services.Platform;
using Velmora.Wire;
using static Velmora.Server.Transport.ApiCommand;

namespace Velmora.Server;

// The player's account, and the languages.
public partial class ApiManager
{
    /// <summary>The first login of a run: enough to know how to go on.</summary>
    public ServerAnswer RequestStartupLogin() => Send([PlayerLogin, .. ChosenMeanwhile, AccountStatus, LanguageList], ApiHeaders.Login);

    /// <summary>The whole login, once it is known what will be played.</summary>
    public ServerAnswer RequestLogin() => LogIn(ApiHeaders.Login);

    /// <summary>The same for a player who reads on meanwhile. Another time will do where it fails.</summary>
    public ServerAnswer RenewLogin() => LogIn(new(ApiHeaders.Login) { [ApiHeaderNames.IgnoreError] = "1" });

    public ServerAnswer RequestUserStatus() => Send([AccountStatus]);

    /// <summary>Registers an address for the account. A refusal brings the reason.</summary>
    public ServerAnswer<string> RequestUpdateEmail(string? email)
    {
        return Run<ServerAnswer<string>>(Update);

        IEnumerator Update(ServerAnswer<string> answer)
        {
            ServerAnswer<(bool IsAccepted, string Message)> sent = Send(
                [new("050012", ("email", email)), AccountStatus],
                value => Need(value, "050012").AsList() is [var accepted, var message]
                    ? (accepted.AsBool(), message.AsText() ?? "")
                    : throw new FormatException("The answer about the address has two parts."),
                ApiHeaders.Quiet);
            yield return sent;
            if (sent.Value.IsAccepted)
                answer.Accept("");
            else
                answer.Refuse(sent.IsAccepted ? sent.Value.Message : "Update fail. Please try again later or check your connection.");
        }
    }

    public ServerAnswer RequestLanguageList() => Send([LanguageList], ApiHeaders.Languages);

    /// <summary>Asks for all texts of a language.</summary>
    public ServerAnswer RequestI18nMaster(int languageId) => Send([LanguageTable(languageId)]);

    /// <summary>Tells which language the player has chosen, and asks for its texts unless the newest are here.</summary>
    public ServerAnswer RequestLanguageSelect(int languageId)
    {
        List<ApiCommand> commands = [LanguageChoice(languageId), AccountStatus];
        if (!MasterDataManager.Instance.LoadLocalI18n(languageId))
            commands.Add(LanguageTable(languageId));

        return Send(commands, ApiHeaders.AppType);
    }

    public ServerAnswer RequestSubscribeEvent(string? key, string? token, bool remoteRegist) =>
        Send([new("090001", ("key", key), ("token", token), ("regist", remoteRegist))]);

    /// <summary>Asks for the player's account. It stands behind whatever changes that.</summary>
    private static ApiCommand AccountStatus => new("050001");

    private static ApiCommand PlayerLogin => new("010001", ("account_id", LoginManager.GetPlatformAccountId()));

    private static ApiCommand LanguageChoice(int languageId) => new("050007", ("language_id", Digits(languageId)));

    /// <summary>The language that the player took while the server was away.</summary>
    private static ApiCommand[] ChosenMeanwhile =>
        UserDataManager.FindInstance() is { Memory.Language: > 0 and var language } ? [LanguageChoice(language)] : [];

    private static ApiCommand LanguageList =>
        new("070001", ("app_type_id", AppUtility.GetAppTypeId()), ("package_name", AppUtility.GetPackageName()));

    private static ApiCommand LanguageTable(int languageId) =>
        new("070002", ("language_id", Digits(languageId)), ("package_name", AppUtility.GetPackageName()));

    private ServerAnswer LogIn(Dictionary<string, string> headers)
    {
        ApiCommand[] commands =
        [
            PlayerLogin,
            new("050036"),
            new("010012", ("token", PushMessagingManager.FindInstance()?.PushToken)),
            StoryPage,
            new("020009"),
            new("010004"),
            new("010006", ("version", MasterDataManager.GetStringConstant("constants_version", ""))),
            .. ChosenMeanwhile,
            AccountStatus,
            new("013003"),
            LanguageList,
            .. ShopLists,
            new("010005", ("package_name", AppUtility.GetPackageName())),
            new("010007"),
        ];
        return Send(commands, StoreLogin, headers);
    }

    /// <summary>A login also tells what there is no more, by not naming it.</summary>
    private static bool StoreLogin(WireValue answer)
    {
        UserDataManager user = UserDataManager.Instance;
        user.ResponseMiniGameStatus(answer);
        user.UserLocal.LastLoginAt = DateTimeUtility.NowUnixSeconds();
        user.UserLocal.IsPlayed = false;
        user.SaveUserLocalData();
        return true;
    }
}
