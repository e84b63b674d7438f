using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.Resources;
using Velmora.Data.Resources.Downloads;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.Services.Analytics;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;
using Velmora.UI.Game.Screens;

namespace Velmora.Episodes;

// What a story from the server needs before its chapter can begin: the manifest of its edition, and the chapter's files.
public sealed partial class GameManager
{
    private const string DownloadFailure = "DOWNLOAD_FAILED_MESSAGE";

    /// <summary>A server takes the names of no more than these in one request. The other files come with their own chapters.</summary>
    private const int MostFilesAtOnce = 10_000;

    /// <summary>Hands over the manifest of a story's present edition; none when it cannot be had.</summary>
    public void LoadManifest(PlovraMasterData plovra, Action<ScenarioManifest?> onFinished)
    {
        StartTask(Load());

        IEnumerator Load()
        {
            ScenarioManifest? manifest = null;
            yield return FindManifest(plovra, plovra.Serial, found => manifest = found);
            onFinished(manifest);
        }
    }

    /// <summary>
    /// Brings here what the chapter lacks. When that fails the player tries again, or reads on from the package beside the game;
    /// where there is none, the way leads out of the story.
    /// </summary>
    private IEnumerator DownloadAssetAndStart()
    {
        ServerAnswer? story = null;
        while (true)
        {
            string? problem = null;
            yield return DownloadChapter(isServerAway: story is { IsAccepted: false }, key => problem ??= key);
            if (problem is null)
                yield break;

            var answer = new Outcome();
            ModalMessage.Show(new()
            {
                [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("DOWNLOAD_FAILED"),
                [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N(problem),
                [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("BUTTON_TRY_AGAIN"),
                [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N(
                    CanReadOffline ? "OFFLINE_READ" : IsWithPartner ? "MENU_LEAVE" : "BUTTON_TO_TITLE"),
                [ModalMessage.PARAM_CALLBACK_OK] = (Action)answer.Succeed,
                [ModalMessage.PARAM_CALLBACK_CANCEL] = (Action)answer.Fail,
            });
            yield return answer;
            if (answer.IsSuccess)
            {
                // Its author may have mended it meanwhile, and then it has other files and prices.
                story = ApiManager.Instance.RequestStoryAgain(GroupScenarioIdentity, LoadedPlovraData!.PlovraId, CurrentEpisodeId);
                yield return GlobalSceneManager.Busily(story);
                LoadedPlovraData = MasterDataManager.GetPlovraMasterData(LoadedPlovraData.PlovraId) ?? LoadedPlovraData;
                continue;
            }

            // Either also ends the opening of the chapter, and so this task.
            if (CanReadOffline)
            {
                AppManager.Instance.LeaveServer();
                Darken(ReadOn);
            }
            else
            {
                GiveUpStory();
            }

            yield break;
        }
    }

    /// <summary>One attempt. A failure names the text that tells the player of it.</summary>
    private IEnumerator DownloadChapter(bool isServerAway, Action<string> onFailed)
    {
        (DownloadPlan Plan, int NeededFiles)? found = null;
        yield return GlobalSceneManager.Busily(PlanDownload(isServerAway, (plan, neededFiles) => found = (plan, neededFiles), onFailed));
        if (found is var (plan, neededFiles))
            yield return Download(plan, neededFiles, onFailed: () => onFailed(DownloadFailure));
    }

    /// <summary>Finds the chapter, and what of it has to be fetched. Where that is nothing there is no plan.</summary>
    private IEnumerator PlanDownload(bool isServerAway, Action<DownloadPlan, int> onPlanned, Action<string> onFailed)
    {
        PlovraMasterData plovra = LoadedPlovraData!;
        InstallResourceProvider();

        // The chapter begins anew in a newer edition, and the server must know of it.
        if (plovra.ManifestList.Max(edition => edition.serial) is var newest && LoadedSaveData!.Serial < newest)
        {
            ServerAnswer told = ApiManager.Instance.RequestGroupEpisodeEventEnd(GroupScenarioIdentity, LoadedSaveData, isAnotherAct: false);
            yield return told;
            if (!told.IsAccepted)
            {
                onFailed(DownloadFailure);
                yield break;
            }

            LoadedSaveData = MoveToEdition(LoadedSaveData, LoadedSaveData.ChapterId, newest);
            LoadedSaveData.EnsureHistoryTextIDs();
        }

        yield return FindManifest(plovra, LoadedSaveData.Serial, manifest => Engine!.Manifest = manifest);
        if (GetChapterManifest() is not { } chapter)
        {
            onFailed(DownloadFailure);
            yield break;
        }

        yield return ForgetChanged(plovra, chapter.Assets ?? []);
        List<ManifestAsset> needed = FindMissing(plovra, chapter.Assets ?? []);
        if (needed.Count == 0)
            yield break;

        // A server that is still silent is not waited for twice.
        if (isServerAway)
        {
            onFailed(DownloadFailure);
            yield break;
        }

        List<ManifestAsset> later = FindMissing(plovra, GetAllOtherAssets());
        ServerAnswer asked = ApiManager.Instance.RequestPlovraResource(
            plovra.PlovraId,
            plovra.PackageName,
            [.. needed.Concat(later).Select(asset => asset.Hash).OfType<string>().Distinct().Take(MostFilesAtOnce)]);
        yield return asked;

        IReadOnlyDictionary<string, DownloadFileInfo> offers = MasterDataManager.Instance.PlovraResourceResponseData;
        if (!asked.IsAccepted || !needed.TrueForAll(asset => offers.ContainsKey(asset.Hash ?? "")))
        {
            onFailed(DownloadFailure);
            yield break;
        }

        var plan = new DownloadPlan(
            needed,
            later,
            offers,
            MasterDataManager.GetIntConstant("download_limit", 0),
            AppUtility.GetAvailableStorageMb() - MasterDataManager.GetIntConstant("required_free_buffer", 1));
        if (!plan.HasRoom)
        {
            onFailed("NOT_ENOUGH_AVAILABLE_SPACE");
            yield break;
        }

        onPlanned(plan, needed.Count);
    }

    /// <summary>Lets go of files that were changed since they were fetched. Large ones take their time, and the screen goes on meanwhile.</summary>
    private static IEnumerator ForgetChanged(PlovraMasterData plovra, IEnumerable<ManifestAsset> assets)
    {
        Task<ManifestAsset[]> search = Task.Run(() => assets.AsParallel().Where(IsChanged).ToArray());
        while (!search.IsCompleted)
            yield return null;

        foreach (ManifestAsset asset in search.Result)
            ResourceProvider.Distrust(asset.Path);

        bool IsChanged(ManifestAsset asset)
        {
            try
            {
                using FileStream file = File.OpenRead(StoryFiles.AssetPath(plovra.PackageName, asset.Hash) ?? "");
                return !StoryFiles.IsWhole(asset.Hash, file);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
            {
                // One that is missing, or that another program holds, is no changed one.
                return false;
            }
        }
    }

    private static List<ManifestAsset> FindMissing(PlovraMasterData plovra, IEnumerable<ManifestAsset> assets) =>
        [.. assets.Where(asset => !FileIOManager.Exists(StoryFiles.AssetPath(plovra.PackageName, asset.Hash)))];

    private IEnumerator Download(DownloadPlan plan, int neededFiles, Action onFailed)
    {
        LoadingUI? window = GameUIManager.Instance.OpenLoading();
        double start = Clock.RealTime;
        var outcome = new Outcome();
        yield return DownloadManager.Instance.DownloadFiles(LoadedPlovraData!.PackageName, plan.Files, outcome, ShowProgress);
        if (!outcome.IsSuccess)
        {
            onFailed();
            yield break;
        }

        double seconds = Clock.RealTime - start;
        ShowProgress(plan.Kb);
        while (window is { IsFull: false })
            yield return null;

        AnalyticsRecorder.Record(AnalyticsRecord.AssetDownload(
            LoadedSaveData!.PlovraId, LoadedSaveData.EpisodeId, LoadedSaveData.ChapterId, neededFiles, seconds * 1000));

        void ShowProgress(float kb)
        {
            window?.DataProgress((int)kb, (int)plan.Kb);
            window?.Progress(kb / Math.Max(1, plan.Kb));
        }
    }

    /// <summary>Finds the manifest of one edition. The server still has those that it does not list any more.</summary>
    private static IEnumerator FindManifest(PlovraMasterData plovra, int serial, Action<ScenarioManifest?> onFound)
    {
        if (plovra.GetManifestData(serial) is null)
        {
            yield return ApiManager.Instance.RequestArchivedManifest(plovra.PlovraId, serial);
            plovra = MasterDataManager.GetPlovraMasterData(plovra.PlovraId) ?? plovra;
        }

        if (plovra.GetManifestData(serial) is not { } edition)
        {
            onFound(null);
            yield break;
        }

        var loaded = new Outcome();
        StoryManifests.Load(plovra.PackageName, edition, manifest =>
        {
            onFound(manifest);
            loaded.Succeed();
        });
        yield return loaded;
    }
}
