using System.Collections;
using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Debug.Preview;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Services;
using Velmora.UI.Framework.Managers;

namespace Velmora.Episodes;

/// <summary>Begins the chosen story, and does what the game owes its player when it is put aside, comes back or ends.</summary>
public sealed partial class AppManager : SingletonComponent<AppManager>
{
    /// <summary>Seconds after which a login is too old to go on with.</summary>
    private const double ReloginInterval = 3600;

    private const string NamePage = "Windows/InputNamePage";

    private FrameTask? start;

    /// <summary>True while the game is put aside for something else.</summary>
    public static bool IsPaused { get; private set; }

    private static PlovraMasterData? Story => MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName());

    private static bool NeedsLogin =>
        DateTimeUtility.NowUnixSeconds() - UserDataManager.Instance.UserLocal.LastLoginAt > ReloginInterval;

    /// <summary>
    /// Begins the story for one player. One that was begun goes on by itself; one that was read to its end leads to its title; a
    /// new one asks for a name first.
    /// </summary>
    /// <param name="isForTitle">The player wants to see the title, wherever the story stands.</param>
    public void StartSoloScenario(bool isForTitle = false) => start = StartTask(StartSolo(isForTitle));

    /// <summary>Goes on where the story was left.</summary>
    public void StartLastEpisodeGroupScenario(Action? onFailed = null) => StartFirstEpisode(isResume: true, onFailed);

    /// <summary>Begins the story anew.</summary>
    public void RestartEpisodeGroupScenario(Action? onFailed = null) => StartFirstEpisode(isResume: false, onFailed);

    /// <summary>Leaves the story for the pages around it.</summary>
    public static void GoToMainScene()
    {
        if (GameManager.Instance.IsInGame)
            GameManager.Instance.LeaveEpisode(() => GlobalSceneManager.LoadMainScene());
        else
            GlobalSceneManager.LoadMainScene();
    }

    protected override void OnWake()
    {
        if (!ClaimInstance())
            return;

        Log.Written += ReportFault;
        GlobalSceneManager.RegisterResponder(this);
    }

    protected override void OnDestroyed()
    {
        Log.Written -= ReportFault;
        GlobalSceneManager.UnregisterResponder(this);
    }

    /// <summary>What was read so far also reaches the server when the game is put aside.</summary>
    protected override void OnAppPause(bool isPaused)
    {
        IsPaused = isPaused;
        if (EditorInteractManager.IsInEditorMode)
            return;

        if (isPaused)
            SendSaves();
        else if (NeedsLogin && NetworkManager.FindInstance() is { IsAuthed: true })
            LogInAfterPause();
    }

    /// <summary>A desktop game ends without having been put aside first.</summary>
    protected override void OnAppQuit()
    {
        SendSaves();
        if (GroupScenarioManager.FindInstance() is { IsJoinedRoom: true })
            ServerLogSender.SendMatchingBreak(ServerLogSender.BreakReason.AppClose);
    }

    /// <summary>A story goes on meanwhile; the pages around the stories are built anew.</summary>
    private static void LogInAfterPause()
    {
        if (GameManager.Instance.IsInGame)
            ApiManager.Instance.RenewLogin();
        else if (GlobalSceneManager.Instance.IsMainScene)
            GlobalSceneManager.ReloadLoginScene();
    }

    private static void ReportFault(LogEntry entry)
    {
        if (entry.Kind is LogKind.Error or LogKind.Exception)
            ApiManager.FindInstance()?.RequestStackTraceReport(entry.Message, entry.Kind is LogKind.Error ? "error" : "exception", entry.Stack);
    }

    private static void SendSaves()
    {
        if (GameManager.FindInstance() is not { IsInGame: true, LoadedSaveData: { } save } game)
            return;

        game.SaveOpenEvents();
        save.IsDirty = true;
        game.UpdateRemoteUserData();
    }

    private static void StartFirstEpisode(bool isResume, Action? onFailed)
    {
        if (Story is { } story)
            GameManager.Instance.RequestGroupGameStart(story.PlovraId, story.FirstEpisodeId, endingId: 0, isResume, onFailed);
        else
            onFailed?.Invoke();
    }

    private IEnumerator StartSolo(bool isForTitle)
    {
        PlovraMasterData? story = Story;
        RoomConfirmResponse? play = null;
        if (story is not null)
            yield return ConfirmPlay(story, answer => play = answer);

        // Without a number for the play nothing of it could be saved.
        if (story is null || play is not { PlayerData.PlayerId: > 0 })
        {
            yield return GlobalSceneManager.TellPlayer(MasterDataManager.I18N("STORY_NOT_STARTED"), MasterDataManager.I18N("STORY_ERROR"));
            GlobalSceneManager.ReloadLoginScene();
            yield break;
        }

        GameManager game = GameManager.Instance;
        bool hasMissed = false;
        foreach (Func<ServerAnswer> request in TellMissed(story))
        {
            hasMissed = true;
            yield return ServerRetry.UntilAccepted(request, WayToTitle);
        }

        if (hasMissed)
            yield return ConfirmPlay(story, answer => play = answer);

        game.LoadedPlovraSaveData = GameManager.LoadPlovraSaveDataCreateIfMissing(story.PlovraId);
        if (isForTitle || (!play.IsExistScenarioSaveData && play.PlayerData.IsClear && !game.HasPlaceToContinue()))
        {
            GlobalSceneManager.LoadTitleScene();
            yield break;
        }

        if (!play.IsExistScenarioSaveData)
            GameManager.TakeOverOldSave(story);

        if (!play.IsExistScenarioSaveData && game.PlayerName.Length == 0 && story.SaysName)
            yield return AskForName();

        yield return GlobalSceneManager.Busily(ServerRetry.UntilAccepted(
            () => ApiManager.Instance.RequestAvaterChoice(
                game.GroupScenarioIdentity,
                story.PlovraId,
                new ServerLogAvatarInfo { Name = UserDataManager.Instance.UserLocal.DefaultName },
                new UserScenarioSaveDataIndividual.CharaResource("", "style_0")),
            WayToTitle));
        StartLastEpisodeGroupScenario(onFailed: () => GlobalSceneManager.LoadTitleScene());
    }

    private static IEnumerator ConfirmPlay(PlovraMasterData story, Action<RoomConfirmResponse> onConfirmed) =>
        ServerRetry.UntilAccepted(() => Confirm(story), onConfirmed, WayToTitle);

    private static ServerAnswer<RoomConfirmResponse> Confirm(PlovraMasterData story) =>
        ApiManager.Instance.RequestRoomConfirmSolo(story.PlovraId, AppUtility.GetAppVersion(), AppUtility.GetOsType());

    private static IEnumerator AskForName()
    {
        bool isNamed = false;
        UIManager.ChangeWindow(NamePage, onResult: _ => isNamed = true);
        while (!isNamed)
            yield return null;
    }
}
