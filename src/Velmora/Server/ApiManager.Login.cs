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
    public void RequestStartupLogin(Action? onSuccess = null, Action? onFailed = null) =>
        Send([PlayerLogin, AccountStatus, LanguageList], onSuccess, onFailed, ApiHeaders.Login);

    /// <summary>The whole login, once it is known what will be played.</summary>
    public void RequestLogin(Action? onSuccess = null, Action? onFailed = null)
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
            AccountStatus,
            new("013003"),
            LanguageList,
            .. ShopLists,
            new("010005", ("package_name", AppUtility.GetPackageName())),
            new("010007"),
        ];
        Send(commands, StoreLogin, _ => onSuccess?.Invoke(), onFailed, ApiHeaders.Login);
    }

    public void RequestUserStatus(Action? onSuccess = null, Action? onFailed = null) => Send([AccountStatus], onSuccess, onFailed);

    /// <summary>Registers an address for the account. The failure says why.</summary>
    public void RequestUpdateEmail(string? email, Action? onSuccess, Action<string>? onFailed) => Send(
        [new("050012", ("email", email)), AccountStatus],
        answer => Need(answer, "050012").AsList() is [var accepted, var message]
            ? (IsAccepted: accepted.AsBool(), Message: message.AsText() ?? "")
            : throw new FormatException("The answer about the address has two parts."),
        result =>
        {
            if (result.IsAccepted)
                onSuccess?.Invoke();
            else
                onFailed?.Invoke(result.Message);
        },
        () => onFailed?.Invoke("Update fail. Please try again later or check your connection."),
        ApiHeaders.Quiet);

    public void RequestLanguageList(Action? onSuccess = null, Action? onFailed = null) =>
        Send([LanguageList], onSuccess, onFailed, ApiHeaders.Languages);

    /// <summary>Asks for all texts of a language.</summary>
    public void RequestI18nMaster(int languageId, Action? onSuccess = null, Action? onFailed = null) =>
        Send([LanguageTable(languageId)], onSuccess, onFailed);

    /// <summary>Tells which language the player has chosen, and asks for its texts unless the newest are here.</summary>
    public void RequestLanguageSelect(int languageId, Action? onSuccess = null, Action? onFailed = null)
    {
        List<ApiCommand> commands = [new("050007", ("language_id", Digits(languageId))), AccountStatus];
        if (!MasterDataManager.Instance.LoadLocalI18n(languageId))
            commands.Add(LanguageTable(languageId));

        Send(commands, onSuccess, onFailed, ApiHeaders.AppType);
    }

    public void RequestSubscribeEvent(string? key, string? token, bool remoteRegist, Action? onSuccess = null, Action? onFailed = null) =>
        Send([new("090001", ("key", key), ("token", token), ("regist", remoteRegist))], onSuccess, onFailed);

    /// <summary>Asks for the player's account. It stands behind whatever changes that.</summary>
    private static ApiCommand AccountStatus => new("050001");

    private static ApiCommand PlayerLogin => new("010001", ("account_id", LoginManager.GetPlatformAccountId()));

    private static ApiCommand LanguageList =>
        new("070001", ("app_type_id", AppUtility.GetAppTypeId()), ("package_name", AppUtility.GetPackageName()));

    private static ApiCommand LanguageTable(int languageId) =>
        new("070002", ("language_id", Digits(languageId)), ("package_name", AppUtility.GetPackageName()));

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
