using System.Collections;
using Velmora.Audio;
using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.Master.Languages;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.LocalServer;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Services.Platform;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Chapters;

namespace Velmora.UI.Login;

/// <summary>
/// The way from the start of the game into a story: signs in, lets a new player choose and learn what a returning one knows
/// already, and hands over.
/// </summary>
public sealed class LoginScreen : HXUIWindow
{
    private const int FirstQuestionnaire = 1;

    /// <summary>
    /// Seconds in which a player who comes back is usually in the story. The scenery would only hold that up, and the theme be cut off.
    /// </summary>
    private const float UsualTime = 1;

    private const string ReadsAloneSetting = "reads_alone";

    /// <summary>Set when the player wants to be asked again who reads.</summary>
    private static bool asksForKindOfPlay;

    /// <summary>Set while a player who has come from the title of the story for one looks for a friend: the way back leads there.</summary>
    private static bool comesFromTitle;

    static LoginScreen() => GameLoop.Resetting += () => SkipsSignIn = asksForKindOfPlay = comesFromTitle = false;

    /// <summary>Set when the player has changed the kind of play: the login of this run still counts.</summary>
    public static bool SkipsSignIn { get; set; }

    /// <summary>A player who has begun to read alone goes on so, until the title leads elsewhere.</summary>
    private static bool ReadsAlone =>
        Settings.GetInt(ReadsAloneSetting, UserDataManager.Instance.UserLocal.LastPlayedPlovraId > 0 ? 1 : 0) == 1;

    /// <summary>Whether there is a story for one and one for two.</summary>
    public static bool CanChooseKindOfPlay => Game.PackageNameList.Count > 1 && Game.PackageNameList.All(name => name.Length > 0);

    private static ApiManager Server => ApiManager.Instance;

    private static GameManager Game => GameManager.Instance;

    /// <summary>
    /// Leads whoever looks for a friend no more to where that was chosen: the title, or the question who reads. A story with a friend that
    /// has begun ends with the question, too.
    /// </summary>
    public static void GoBack()
    {
        SkipsSignIn = true;
        if (comesFromTitle && Game.GroupScenarioIdentity is null)
            ChangeKindOfPlay(isSolo: true, isAtTitle: true);
        else
            asksForKindOfPlay = true;

        GlobalSceneManager.ReloadLoginScene();
    }

    /// <summary>Whoever is back at the title of the story for one reads alone again, also when only the server was away.</summary>
    public static void StopLookingForFriend()
    {
        if (comesFromTitle && Game.IsSolo)
            ChangeKindOfPlay(isSolo: true);
    }

    /// <summary>Does what the player has chosen, also at the next start.</summary>
    internal static void ChangeKindOfPlay(bool isSolo, bool isAtTitle = false)
    {
        comesFromTitle = isAtTitle;
        SetKindOfPlay(isSolo);
        Settings.SetInt(ReadsAloneSetting, isSolo ? 1 : 0);
        Settings.Save();
    }

    protected override void OnStart()
    {
        // The question shows no more of a story for two than at the first start.
        if (asksForKindOfPlay)
            SetUsualKindOfPlay();

        StartTask(ShowScenery());
        StartTask(Login());
    }

    private static IEnumerator ShowScenery()
    {
        UIManager ui = UIManager.Instance;
        if (UserDataManager.Instance.UserLocal.LastPlayedPlovraId > 0)
        {
            ui.FadeCanvasDirectly(isShown: false);
            yield return Wait.RealSeconds(UsualTime);
            ui.FadeCanvas(isIn: true);
        }

        TemplateManager.LoadTemplate("Scenery/EmptyShore", ui.Background!);
        ui.Background!.IsActive = true;
        BgmController.PlayBgmOutGame();
    }

    private static IEnumerator Login()
    {
        if (SkipsSignIn)
        {
            SkipsSignIn = false;
            if (asksForKindOfPlay)
                yield return ChooseKindOfPlay();
        }
        else
        {
            yield return Ask(NetworkManager.Instance.OauthRequest);
            yield return FindStories();
            if (!NetworkManager.Instance.IsInitializedUser)
                yield return ChooseFirstLanguage();

            yield return LogInForTheFirstTime();
            if (!UserDataManager.Instance.GetIsFinishTutorial())
                yield return AskFirstQuestion();

            yield return ShowGuide();
            yield return ChooseKindOfPlay();
        }

        yield return Ask(Server.RequestLogin);
        yield return LoadTexts();
        UserDataManager.Instance.ActivateAllTimer();
        AskForReminder();
        yield return WarnOfFullDisk();
        Begin();
    }

    /// <summary>Asks what the way into the story cannot do without.</summary>
    private static IEnumerator Ask(Func<ServerAnswer> request) => ServerRetry.UntilAccepted(request, AppManager.WayToTitle);

    /// <summary>Learns which stories this build has: at most one for one player and one for two.</summary>
    private static IEnumerator FindStories()
    {
        List<PlovraPackage> packages = [];
        while (true)
        {
            yield return ServerRetry.UntilAccepted(
                () => Server.RequestPlovraGroup(AppUtility.GetPackageName()), found => packages = KeepWanted(found), AppManager.WayToTitle);
            if (packages.Count > 0)
                break;

            yield return GlobalSceneManager.TellPlayer(MasterDataManager.I18N("NO_STORY_MESSAGE"), MasterDataManager.I18N("NO_STORY"));
        }

        Game.PackageNameList =
        [
            packages.FindLast(package => package.IsSolo)?.PackageName ?? "",
            packages.FindLast(package => !package.IsSolo)?.PackageName ?? "",
        ];
        SetUsualKindOfPlay();
    }

    /// <summary>Who asks for a story by its name gets no other one.</summary>
    private static List<PlovraPackage> KeepWanted(List<PlovraPackage> offered)
    {
        if (MVPConfigAsset.ChosenStory is not { } wanted)
            return offered;

        List<PlovraPackage> found = offered.FindAll(package => package.PackageName == wanted);
        if (found.Count == 0)
            Log.Mistake(ServerAccess.IsGuest
                ? $"Your friend's game does not have \"{wanted}\"."
                : $"The server does not offer \"{wanted}\". Its log says why: {ServerFolder.LogFile(ServerFolder.DefaultData)}");

        return found;
    }

    /// <summary>Where there is one language nobody is asked.</summary>
    private static IEnumerator ChooseFirstLanguage()
    {
        yield return Ask(Server.RequestLanguageList);
        if (KnownLanguage >= 0)
        {
            UserDataManager.Instance.Memory.BeginAnew();
            UserDataManager.Instance.SaveMemory();
        }

        yield return ChooseLanguage();
    }

    /// <summary>The place of the language that was chosen before, on a server that has lost its data since; -1 for none.</summary>
    private static int KnownLanguage =>
        MasterDataManager.Instance.LanguageList.FindIndex(language => language.IsoName == UserDataManager.Instance.UserLocal.LangCode);

    private static IEnumerator ChooseLanguage()
    {
        List<LanguageMasterData> languages = MasterDataManager.Instance.LanguageList;
        if (languages.Count == 0)
            yield break;

        int chosen = Math.Max(0, KnownLanguage);
        if (languages.Count > 1 && KnownLanguage < 0)
            yield return LanguageChoice.Ask(place => chosen = place);

        yield return Ask(() => Server.RequestLanguageSelect(languages[chosen].LanguageId));
    }

    private static IEnumerator LogInForTheFirstTime()
    {
        yield return Ask(Server.RequestStartupLogin);
        TellOfLogin($"{UserDataManager.Instance.UserStatus.UserId}");
        if (!MasterDataManager.Instance.LanguageList.Exists(language => language.LanguageId == UserDataManager.Instance.UserStatus.Lang))
            yield return ChooseLanguage();

        yield return LoadTexts();
    }

    private static void TellOfLogin(string userId)
    {
        AttributionManager attribution = AttributionManager.Instantiate();
        attribution.SetCustomerUserId(userId);
        attribution.Initialize();
        attribution.SendLogin();
    }

    /// <summary>Fetches the texts of the player's language, unless the newest are here.</summary>
    private static IEnumerator LoadTexts()
    {
        int language = UserDataManager.Instance.UserStatus.Lang;
        if (!MasterDataManager.Instance.LoadLocalI18n(language))
            yield return Ask(() => Server.RequestI18nMaster(language));
    }

    /// <summary>Asks a new player a question, if the server has one. Who has answered before is only new to the server.</summary>
    private static IEnumerator AskFirstQuestion()
    {
        if (UserDataManager.Instance.Memory.Questionnaires.GetValueOrDefault(FirstQuestionnaire) is { } answers)
        {
            yield return PageRequest.Wait(Server.RequestAnswerQuestionnaire(FirstQuestionnaire, answers));
            yield break;
        }

        // Before the answer, which makes the player known. Who has read a story needs no guide.
        SetInTutorial(UserDataManager.Instance.UserLocal.LastPlayedPlovraId == 0);
        ServerAnswer<Questionnaire?> asked = Server.RequestGetQuestionnaire(FirstQuestionnaire);
        yield return PageRequest.Wait(asked);
        if (asked.Value is { IsAnswered: false } questionnaire)
        {
            questionnaire.QuestionId = FirstQuestionnaire;
            yield return ShowPage("FirstQuestionnairePage", new() { [FirstQuestionnairePageWindow.PARAM_QUESTIONNAIRE] = questionnaire });
        }
    }

    /// <summary>Shows a new player how a story for one is read, also at the next start if this one ends before the last page.</summary>
    private static IEnumerator ShowGuide()
    {
        if (!UserDataManager.Instance.UserLocal.InTutorial || Game.PackageNameList[0].Length == 0)
            yield break;

        yield return ShowPage("TitleTutorialPage");
        SetInTutorial(false);
    }

    private static void SetInTutorial(bool isInTutorial)
    {
        UserDataManager.Instance.UserLocal.InTutorial = isInTutorial;
        UserDataManager.Instance.SaveUserLocalData();
    }

    /// <summary>Where there is one kind nobody is asked. Who was in a story with a friend goes on so, too.</summary>
    private static IEnumerator ChooseKindOfPlay()
    {
        if (CanChooseKindOfPlay && (asksForKindOfPlay || !ReadsAlone))
        {
            if (!asksForKindOfPlay && KeptRoom.IsFor(Game.PackageNameList[^1]))
                SetKindOfPlay(isSolo: false);
            else
                yield return ShowPage("SelectPlayModePage");
        }

        asksForKindOfPlay = false;
    }

    /// <summary>What is played before anybody has chosen.</summary>
    private static void SetUsualKindOfPlay() => SetKindOfPlay(isSolo: Game.PackageNameList[0].Length > 0);

    /// <summary>Makes the story for one player, or that for two, the one that is played.</summary>
    private static void SetKindOfPlay(bool isSolo)
    {
        Game.SetPackageName(Game.PackageNameList[isSolo ? 0 : 1], isSolo);
        UserDataManager.Instance.LoadUserLocalData();
    }

    /// <summary>A player who stays away hears of the story in a week.</summary>
    private static void AskForReminder() => NotificationManager.FindInstance()?.Notify(
        "REMIND_USER_IN_A_WEEK_TITLE",
        "REMIND_USER_IN_A_WEEK",
        (long)TimeSpan.FromDays(7).TotalSeconds,
        LocalNotificationIds.WeeklyReminder);

    private static IEnumerator WarnOfFullDisk()
    {
        if (AppUtility.GetAvailableStorageMb() < MasterDataManager.GetIntConstant("required_free_space", 1))
            yield return GlobalSceneManager.TellPlayer(MasterDataManager.I18N("NOT_ENOUGH_AVAILABLE_SPACE"), "");
    }

    private static void Begin()
    {
        if (Game.IsSolo)
            AppManager.Instance.StartSoloScenario(isForTitle: comesFromTitle);
        else if (GameManager.IsTutorial())
            GlobalSceneManager.LoadFirstScene();
        else
            GlobalSceneManager.LoadMatchingScene();
    }

    /// <summary>Shows a page until the player is through with it.</summary>
    private static IEnumerator ShowPage(string name, UIParameters? parameters = null)
    {
        bool isDone = false;
        UIManager.ChangeWindow("Windows/" + name, parameters, _ => isDone = true);
        while (!isDone)
            yield return null;
    }
}
