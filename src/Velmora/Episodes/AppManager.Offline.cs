using System.Collections;
using Velmora.Core.Configuration;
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
    public static bool HasToLogIn => NetworkManager.FindInstance() is { State: ServerState.HasToAsk };

    /// <summary>A player who is kept waiting finds the story for one that came with the game on its title page.</summary>
    public static WayOut? WayToTitle => GameManager.Instance.FindWayOut(ReadAlone, GameManager.Instance.IsSolo ? null : ReadAlone);

    /// <summary>Lets the player go on without the server, and looks out for it.</summary>
    public void LeaveServer()
    {
        start?.Stop();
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
        NetworkManager.Instance.SignOut();
        GlobalSceneManager.ReloadLoginScene();
    }

    private static void ReadAlone()
    {
        GameManager game = GameManager.Instance;
        if (!game.IsSolo)
            game.SetPackageName(game.PackageNameList.FirstOrDefault() is { Length: > 0 } story ? story : MVPConfigAsset.Current.PackageName, isSolo: true);

        Instance.LeaveServer();
        GlobalSceneManager.LoadTitleScene();
    }

    private IEnumerator LookOut()
    {
        NetworkManager network = NetworkManager.Instance;
        for (float pause = FirstPause; network.IsOffline; pause = Math.Min(pause * 2, LongestPause))
        {
            yield return Wait.RealSeconds(pause);
            ServerAnswer found = network.LookForServer();
            yield return found;
            if (!found.IsAccepted)
                continue;

            if (!network.IsInitializedUser || Story is not { } story)
            {
                network.WaitForLogin();
                yield break;
            }

            foreach (Func<ServerAnswer> request in ComeTogether(story))
            {
                ServerAnswer answer = request();
                yield return answer;
                if (answer.IsAccepted)
                    continue;

                network.GoOffline();
                break;
            }
        }
    }

    /// <summary>All that has to succeed, one after the other, before the server counts again.</summary>
    private static IEnumerable<Func<ServerAnswer>> ComeTogether(PlovraMasterData story)
    {
        yield return ApiManager.Instance.RequestLogin;
        yield return () => Confirm(story);
        foreach (Func<ServerAnswer> request in TellMissed(story))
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
    private static IEnumerable<Func<ServerAnswer>> TellMissed(PlovraMasterData story)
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
                foreach (Func<ServerAnswer> request in Tell(story, identity, step))
                    yield return request;
            }

            GameManager.TakeOverOldSave(story);
            if (GameManager.LoadSaveData(story.PlovraId, story.FirstEpisodeId, GameManager.DEFAULT_SAVE_SLOT) is not { IsReachChapterEnd: false } place)
                continue;

            // What costs something there is paid now, and never twice.
            yield return () => server.RequestGroupEpisodeStart(
                story.PlovraId, place.EpisodeId, place.ChapterId, endingId: 0, identity, isResumed: false);
            yield return () => server.RequestGroupEpisodeSave(identity, GroupSaveType.SyncCommand, place);
        }

        if (missed.RemoveAll(told.Contains) > 0)
            UserDataManager.Instance.SaveMemory();

        PlayerMemory.Step? FindNext() => missed.Find(step => step.Package == story.PackageName && !told.Contains(step));
    }

    private static IEnumerable<Func<ServerAnswer>> Tell(PlovraMasterData story, GroupScenarioIdentity? identity, PlayerMemory.Step step)
    {
        ApiManager server = ApiManager.Instance;
        if (step.ChapterId == 0)
        {
            yield return () => server.RequestStartOver(identity, story.PlovraId, step.EpisodeId);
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
        yield return () => server.RequestGroupEpisodeSave(identity, GroupSaveType.ScenarioEnd, end);
        yield return () => server.RequestGroupEpisodeClear(story.PlovraId, step.EpisodeId, step.ChapterId, identity);
    }
}
