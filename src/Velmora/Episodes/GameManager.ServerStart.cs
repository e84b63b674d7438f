using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Scenario.Running;
using Velmora.Server;

namespace Velmora.Episodes;

// Starts that the server knows of.
public sealed partial class GameManager
{
    /// <summary>Runs from the wish to play to the scene of the story.</summary>
    private FrameTask? serverStart;

    /// <summary>An episode is about to begin: the server is asked, or the partner is waited for.</summary>
    public bool IsStarting => serverStart is { IsRunning: true };

    /// <summary>The ending whose way was paid for and is not begun yet; 0 for none.</summary>
    public int PaidEnding { get; set; }

    /// <summary>Which story is played and with whom, for requests about its endings.</summary>
    public UserScenarioSaveData LoadedScenarioSaveData => new()
    {
        PlovraID = MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName())?.PlovraId ?? 0,
        PartnerMatchingIdentifier = GroupScenarioIdentity?.GetPartnerMatchingIdentifier() ?? "",
    };

    /// <summary>Tells the server that the player knows of the endings that were opened, for which the title has a mark. None where there is no new one.</summary>
    public ServerAnswer? NoteEndingsSeen() => UserDataManager.Instance.PlayerData is { IsEndingNew: true }
        ? ApiManager.Instance.RequestDisplayedEndingList(GroupScenarioIdentity, LoadedScenarioSaveData.PlovraID)
        : null;

    /// <summary>Goes on with the save of a slot, as the server knows it. Where that refuses, the player stays where they are.</summary>
    public void RequestGameStart(int plovraId, int episodeId, int slot)
    {
        serverStart?.Stop();
        serverStart = StartTask(Start());

        IEnumerator Start()
        {
            int chapterId = LoadSaveData(plovraId, episodeId, slot)?.ChapterId ?? 1;
            ServerAnswer answer = ApiManager.Instance.RequestEpisodeStart(plovraId, episodeId, chapterId, slot);
            yield return PageRequest.Wait(answer);
            if (answer.IsAccepted
                && MasterDataManager.GetPlovraMasterData(plovraId) is { } plovra
                && LoadSaveData(plovraId, episodeId, slot) is { } save)
                StartGame(plovra, save, manifest: null);
        }
    }

    /// <summary>Goes on with an episode where it was left, or begins it.</summary>
    /// <param name="plovraId">The story.</param>
    /// <param name="episodeId">Its episode.</param>
    /// <param name="endingId">The ending whose way is taken from the start; 0 for none.</param>
    /// <param name="isResume">False begins anew: the place in the story is lost as soon as the server agrees, and not before.</param>
    /// <param name="onFailed">Hears when nothing has begun, and the player knows of it.</param>
    public void RequestGroupGameStart(int plovraId, int episodeId, int endingId, bool isResume, Action? onFailed = null)
    {
        WayOut? wayOut = FindWayOut(endingId == 0 ? ReadOffline : null, GiveUp);
        serverStart?.Stop();
        serverStart = StartTask(StartWithServer(plovraId, episodeId, endingId, isResume, wayOut, onFailed));

        void ReadOffline()
        {
            serverStart!.Stop();
            AppManager.Instance.LeaveServer();
            StartPackage(fromStart: !isResume, onFailed);
        }

        void GiveUp()
        {
            serverStart!.Stop();
            onFailed?.Invoke();
        }
    }

    private IEnumerator StartWithServer(int plovraId, int episodeId, int endingId, bool isResume, WayOut? wayOut, Action? onFailed)
    {
        UserSaveData? left = isResume ? LoadSaveData(plovraId, episodeId, DEFAULT_SAVE_SLOT) : null;
        int chapterId = left is null ? 1 : left.IsReachChapterEnd ? left.ChapterId + 1 : left.ChapterId;
        yield return GlobalSceneManager.Busily(AskForPlace());
        if (ServerChapter() == 0 || MasterDataManager.GetPlovraMasterData(plovraId) is not { } plovra)
        {
            Log.Error($"The server has started story {plovraId}, but tells no place in it.");
            GlobalSceneManager.ShowMessageModal(MasterDataManager.I18N("STORY_NOT_STARTED"), MasterDataManager.I18N("STORY_ERROR"), onFailed);
            yield break;
        }

        if (!isResume)
        {
            DeleteBackupData(plovraId, episodeId);
            DeleteSaveData(plovraId, episodeId, DEFAULT_SAVE_SLOT);
        }

        UserDataManager user = UserDataManager.Instance;
        UserScenarioSaveDataIndividualToUserSaveData(
            user.UserScenarioSaveDataIndividual!, user.PlayerData, plovraId, episodeId, DEFAULT_SAVE_SLOT);
        UserSaveData save = LoadSaveDataCreateIfMissing(plovraId, episodeId, DEFAULT_SAVE_SLOT);
        if (!IsSolo)
        {
            if (!isResume)
                ForgetCommonPoints(save);

            yield return PartnerLink.WaitForPartner(MeetPartner(plovra, save));
        }

        // The server would give back the price of a way on which nobody has set out. The player, who has all for the story, need not wait.
        if (IsSolo && left is null && !plovra.IsFree)
            ApiManager.Instance.RequestGroupEpisodeSave(GroupScenarioIdentity, GroupSaveType.SyncCommand, save, isQuiet: true);

        // Whoever begins anew from the menu had stopped the story there.
        if (!isResume)
            IsPausedPlay = IsSolo;

        StartGame(plovra, save, manifest: null);

        IEnumerator AskForPlace()
        {
            yield return ServerRetry.UntilAccepted(() => Send(isResume), wayOut);
            if (isResume && IsBehindRound(left))
            {
                (isResume, left, chapterId, endingId) = (false, null, 1, Progress!.LatestEnding);
                yield return FollowRound(plovraId, episodeId, wayOut);
                yield return ServerRetry.UntilAccepted(() => Send(isResumed: true), wayOut);
            }

            // Behind the end of a story only the way to an ending begins in a chapter that was read. The game ended before it heard of that.
            if (left is { IsReachChapterEnd: true } && ServerPlace() is { CommandId: 1, ChapterId: > 0 and var begun } && begun <= left.ChapterId)
                (isResume, left) = (false, null);

            // What the server has begun late, when a lone player had begun something else, does not lead them away from there.
            if (IsSolo && left is { IsReachChapterEnd: false } && left.Round < Progress?.LatestRound)
            {
                left.Outlast(Progress.LatestRound);
                WriteData(left);
            }

            // A server that has lost its latest data hears how far the player is, who does not go back.
            bool isServerBehind = left is { IsReachChapterEnd: false }
                && (Progress?.Round ?? 0, ServerChapter()).CompareTo((left.Round, left.ChapterId)) < 0;
            if (isServerBehind)
            {
                yield return ServerRetry.UntilAccepted(
                    () => ApiManager.Instance.RequestGroupEpisodeSave(GroupScenarioIdentity, GroupSaveType.SyncCommand, left!), wayOut);
            }

            // A play that the server has not begun yet has no chapter. It begins now; more than once there is no use in asking.
            if (isServerBehind || ServerChapter() == 0)
                yield return ServerRetry.UntilAccepted(() => Send(isResumed: false), wayOut);

            // Where the author has taken the player's chapter away, the last one that is left begins: it decides how the story ends.
            int last = MasterDataManager.GetPlovraMasterData(plovraId)?.FindLastChapter(episodeId) ?? 0;
            if (last > 0 && Math.Max(ServerChapter(), left?.ChapterId ?? 0) > last)
            {
                if (left is { IsReachChapterEnd: false } && left.ChapterId > last)
                    MoveToEdition(left, last, left.Serial);

                yield return ServerRetry.UntilAccepted(
                    () => ApiManager.Instance.RequestGroupEpisodeStart(plovraId, episodeId, last, endingId: 0, GroupScenarioIdentity, isResumed: false), wayOut);
            }

            FindRound();
        }

        ServerAnswer Send(bool isResumed) => ApiManager.Instance.RequestGroupEpisodeStart(
            plovraId, episodeId, chapterId, endingId, GroupScenarioIdentity, isResumed);

        static UserScenarioSaveDataIndividual? ServerPlace() => UserDataManager.Instance.UserScenarioSaveDataIndividual;

        static int ServerChapter() => ServerPlace()?.ChapterId ?? 0;
    }
}
