using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Server;
using Velmora.Server.Transport;

namespace Velmora.Episodes;

// The player reads on while the server is away, and the server hears of it when it is back.
public sealed partial class AppManager
{
    private const float FirstPause = 5;
    private const float LongestPause = 30;

    private FrameTask? lookout;

    /// <summary>The server is back, but has to ask the player something before the two can go on together.</summary>
    public static bool HasToLogIn => NetworkManager.FindInstance() is { IsOffline: true, IsAuthed: true };

    /// <summary>Lets the player go on without the server, and looks out for it.</summary>
    public void LeaveServer()
    {
        start?.Stop();
        NetworkManager.WayOn = null;
        NetworkManager.Instance.GoOffline();
        if (Story is null)
            KeptAnswers.Recall();

        UserDataManager.Instance.CountKnownEndings();

        if (lookout is not { IsRunning: true })
            lookout = StartTask(LookOut());
    }

    /// <summary>Goes through the login, which leads into the story.</summary>
    public void LogInAgain()
    {
        lookout?.Stop();
        NetworkManager.Instance.GoOnline();
        GlobalSceneManager.ReloadLoginScene();
    }

    private IEnumerator LookOut()
    {
        NetworkManager network = NetworkManager.Instance;
        for (float pause = FirstPause; network.IsOffline; pause = Math.Min(pause * 2, LongestPause))
        {
            yield return Wait.RealSeconds(pause);
            var found = new Outcome();
            yield return network.LookForServer(found);
            if (!found.IsSuccess)
                continue;

            if (!network.IsInitializedUser || Story is not { } story)
                yield break;

            foreach (Action<Action, Action> request in ComeTogether(story))
            {
                var answer = new Outcome();
                request(answer.Succeed, answer.Fail);
                yield return answer;
                if (answer.IsSuccess)
                    continue;

                network.GoOffline();
                break;
            }
        }
    }

    /// <summary>All that has to succeed, one after the other, before the server counts again.</summary>
    private static IEnumerable<Action<Action, Action>> ComeTogether(PlovraMasterData story)
    {
        yield return ApiManager.Instance.RequestLogin;
        yield return (onSuccess, onFailed) => Confirm(
            story,
            answer =>
            {
                GameManager.Instance.GroupScenarioIdentity = IdentityOf(answer);
                onSuccess();
            },
            onFailed);
        foreach (Action<Action, Action> request in TellMissed(story))
            yield return request;

        // From here on the chapter that is played belongs to the server's story.
        NetworkManager.Instance.GoOnline();
        GameManager.Instance.TakeBackStory();
        UserDataManager.Instance.ActivateAllTimer();
    }

    /// <summary>
    /// Tells what the player did while the server was away, and at last the present place. Nothing of it gives or takes anything
    /// twice, so all is forgotten together, when the server has heard the last word.
    /// </summary>
    private static IEnumerable<Action<Action, Action>> TellMissed(PlovraMasterData story)
    {
        ApiManager server = ApiManager.Instance;
        GroupScenarioIdentity? identity = GameManager.Instance.GroupScenarioIdentity;
        List<PlayerMemory.Step> missed = UserDataManager.Instance.Memory.Missed;
        HashSet<PlayerMemory.Step> told = [];

        // The player reads on meanwhile, and may end another chapter.
        while (FindNext() is not null)
        {
            while (FindNext() is { } step)
            {
                told.Add(step);
                foreach (Action<Action, Action> request in Tell(story, identity, step))
                    yield return request;
            }

            GameManager.TakeOverOldSave(story);
            if (GameManager.LoadSaveData(story.PlovraId, story.FirstEpisodeId, GameManager.DEFAULT_SAVE_SLOT) is not { IsReachChapterEnd: false } place)
                continue;

            // What costs something there is paid now, and never twice.
            yield return (onSuccess, onFailed) => server.RequestGroupEpisodeStart(
                story.PlovraId, place.EpisodeId, place.ChapterId, endingId: 0, identity, isResumed: false, onSuccess, onFailed);
            yield return (onSuccess, onFailed) => server.RequestGroupEpisodeSave(identity, GroupSaveType.SyncCommand, place, onSuccess, onFailed);
        }

        if (missed.RemoveAll(told.Contains) > 0)
            UserDataManager.Instance.SaveMemory();

        PlayerMemory.Step? FindNext() => missed.Find(step => step.Package == story.PackageName && !told.Contains(step));
    }

    private static IEnumerable<Action<Action, Action>> Tell(PlovraMasterData story, GroupScenarioIdentity? identity, PlayerMemory.Step step)
    {
        ApiManager server = ApiManager.Instance;
        if (step.ChapterId == 0)
        {
            yield return (onSuccess, onFailed) => server.RequestStartOver(identity, story.PlovraId, step.EpisodeId, onSuccess, onFailed);
            yield break;
        }

        var end = new UserSaveData("")
        {
            PlovraId = story.PlovraId,
            EpisodeId = step.EpisodeId,
            ChapterId = step.ChapterId,
            CommandId = step.CommandId,
            SyncCommandId = step.CommandId,
            Serial = step.Serial,
            ChapterFlags = ScenarioFlags.Parse(step.ChapterFlags),
        };
        yield return (onSuccess, onFailed) => server.RequestGroupEpisodeSave(identity, GroupSaveType.ScenarioEnd, end, onSuccess, onFailed);
        yield return (onSuccess, onFailed) => server.RequestGroupEpisodeClear(
            story.PlovraId, step.EpisodeId, step.ChapterId, identity, _ => onSuccess(), onFailed);
    }
}
