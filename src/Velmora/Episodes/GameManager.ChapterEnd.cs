using System.Collections;
using Velmora.Core.Constants;
using Velmora.Core.Util.Files;
using Velmora.Data.Master;
using Velmora.Data.Master.Products;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Data.User.Answers;
using Velmora.Debug.Preview;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Running;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Services.Platform;
using Velmora.UI.Endings;
using Velmora.UI.Game;
using Velmora.UI.Game.Screens;

namespace Velmora.Episodes;

// What happens when a chapter is over, and when the player leaves.
public sealed partial class GameManager
{
    /// <summary>Runs from the last line of a chapter to the next one's first, or to the title.</summary>
    private FrameTask? chapterEnd;

    /// <summary>The end of a chapter to which two have come last.</summary>
    private ChapterEndStep? commonEnd;

    /// <summary>The player looks at what the chapter or the story has brought. Nothing takes that page away.</summary>
    public bool IsReadingEnd { get; private set; }

    /// <summary>The last page of the story is open: there is no place in it any more that could be kept or lost.</summary>
    public bool IsStoryOver => IsReadingEnd && GetChapterManifest(1) is null;

    /// <summary>False for a story that is played by itself: the server knows nothing of it, or is away.</summary>
    public bool IsServed => !NetworkManager.IsServerLeft && LoadedPlovraData is { IsOffered: true };

    /// <summary>What a player can do whom the server keeps waiting between two chapters. Nobody is invited to read on where that costs something.</summary>
    public WayOut? ChapterWayOut => IsSolo && IsNextChapterForSale
        ? new("OFFLINE_PRICE", "BUTTON_CANCEL", EndChapterWithoutServer)
        : FindWayOut(EndChapterWithoutServer, LeaveChapterEnd);

    private bool IsNextChapterForSale => GetChapterManifest(1) is not null && LoadedPlovraData is { PlovraId: > 0, IsFree: false };

    /// <summary>The script has come to its end: the next chapter begins, or after the last one the game goes back to its title.</summary>
    public void EndChapterScenario()
    {
        if (LoadedPlovraData is not { } plovra || LoadedSaveData is not { } save)
            return;

        if (EditorInteractManager.IsInEditorMode)
        {
            EditorInteractManager.OnPlovraFinish();
            Stop();
            return;
        }

        if (NetworkManager.IsServerLeft)
        {
            EndChapterOffline(save);
            return;
        }

        if (plovra.IsOffered)
        {
            chapterEnd = StartTask(IsSolo ? EndChapter(plovra, save) : EndChapterTogether(plovra, save));
            return;
        }

        // A package that is played by itself has no server to ask.
        if (GetChapterManifest(1) is null)
        {
            ReachChapterEnd();
            BackToHome();
            return;
        }

        BeginChapter(save, save.ChapterId + 1);
        Darken(() => StartGame(plovra, save, Engine?.Manifest));
    }

    /// <summary>Leaves the episode; its place is that of the last save.</summary>
    public void EndGame(Action? onFinish)
    {
        opening?.Stop();
        chapterEnd?.Stop();
        InitAllSceneObjects(stopsMusic: true);
        FixPortrait();
        SetOutGameFlg();
        ComeBackToStory();
        GameUIManager.FindInstance()?.Activate(false);
        if (LoadedPlovraData is { IsOffered: true } plovra)
            MasterDataManager.FindInstance()?.PutTopToVelmora(plovra.PlovraId);

        onFinish?.Invoke();
    }

    /// <summary>Leaves the episode for the title page.</summary>
    public void BackToHome() => LeaveEpisode(() => GlobalSceneManager.LoadTitleScene());

    /// <summary>Leaves the episode, whose place is kept, for another scene.</summary>
    public void LeaveEpisode(Action loadScene)
    {
        SaveOpenEvents();
        Darken(() => EndGame(loadScene));
    }

    /// <summary>Begins the story anew from within, without the flags of an ending. Its place is lost as soon as the server agrees, and not before.</summary>
    public void BeginAgain() => StartTask(StartOver());

    private void EndChapterWithoutServer()
    {
        chapterEnd?.Stop();
        AppManager.Instance.LeaveServer();
        if (IsNextChapterForSale)
            BackToHome();
        else
            EndChapterOffline(LoadedSaveData!);
    }

    /// <summary>The player does not wait any longer. An answer that comes now must not begin the next chapter.</summary>
    private void LeaveChapterEnd()
    {
        chapterEnd?.Stop();
        BackToHome();
    }

    /// <summary>The server hears of the end and says what it brings; then the player chooses to go on.</summary>
    private IEnumerator EndChapter(PlovraMasterData plovra, UserSaveData save)
    {
        SaveGame(shouldUpdateSyncPoint: false);
        if (GetChapterManifest(1) is null)
            RememberEnding(save);

        ApiManager server = ApiManager.Instance;
        GroupEpisodeClearResponse? clear = null;
        yield return GlobalSceneManager.Busily(TellServer());
        UserDataManager.Instance.SetGameClearInfo(
            clear?.ClearBonuses.FirstOrDefault() ?? default, clear?.VideoBonuses.FirstOrDefault() ?? default, clear?.ClearEndingId ?? 0);
        ShowChapterEnd(plovra, save);

        IEnumerator TellServer()
        {
            yield return ServerRetry.UntilAccepted(
                () => server.RequestGroupEpisodeSave(GroupScenarioIdentity, GroupSaveType.ScenarioEnd, save), ChapterWayOut);
            yield return ServerRetry.UntilAccepted(
                () => server.RequestGroupEpisodeClear(plovra.PlovraId, save.EpisodeId, save.ChapterId, GroupScenarioIdentity),
                answer => clear = answer,
                ChapterWayOut);
        }
    }

    /// <summary>
    /// The same for two: both have to come to the end, one of them speaks to the server, and the next chapter begins when both wish it.
    /// </summary>
    private IEnumerator EndChapterTogether(PlovraMasterData plovra, UserSaveData save)
    {
        if (save.ChapterId == 1)
            yield return AskQuestions(AfterFirstChapter);

        ApiManager server = ApiManager.Instance;
        ChapterEndStep end = commonEnd = new(PartnerLink.Controller.Steps)
        {
            Save = () => ServerRetry.UntilAccepted(
                () => server.RequestGroupEpisodeSave(
                    GroupScenarioIdentity, PartnerLink.IsMaster ? GroupSaveType.ScenarioEndHost : GroupSaveType.ScenarioEnd, save),
                WayOutOfRoom),
            Clear = onAnswer => ServerRetry.UntilAccepted(
                () => server.RequestGroupEpisodeClear(plovra.PlovraId, save.EpisodeId, save.ChapterId, GroupScenarioIdentity),
                answer => onAnswer(JsonHelper.ToJson(answer ?? new())),
                WayOutOfRoom),
            IsSpeaker = () => PartnerLink.IsMaster,
        };
        yield return PartnerLink.WaitForPartner(end.Run());
        KeepCommonPoint();

        // Who asked second hears nothing of what was given already.
        GroupEpisodeClearResponse[] answers =
        [
            .. new[] { end.Answers.Own, end.Answers.Partner }
                .Select(JsonHelper.FromJson<GroupEpisodeClearResponse>)
                .Where(answer => answer is { ClearBonuses: not null, VideoBonuses: not null })
                .OfType<GroupEpisodeClearResponse>(),
        ];
        UserDataManager.Instance.SetGameClearInfo(
            OwnBonus(answers.SelectMany(answer => answer.ClearBonuses)),
            OwnBonus(answers.SelectMany(answer => answer.VideoBonuses)),
            answers.Select(answer => answer.ClearEndingId).DefaultIfEmpty(0).Max());
        if (GameUIManager.Instance.GameClearUI.Alive() is { } page)
        {
            page.IsPartnerWaiting = () => end.HasPartnerChosen && !GroupScenarioPlaybackController.HasPartnerLeft;
            page.TellPartner = Choose;
        }

        ShowChapterEnd(plovra, save);

        // Whoever waits for the partner has to hear when nobody comes.
        void Choose()
        {
            IsReadingEnd = false;
            end.Choose();
        }

        static ClearBonus OwnBonus(IEnumerable<ClearBonus> bonuses) =>
            bonuses.FirstOrDefault(bonus => bonus.MatchingIdentifier == UserDataManager.Instance.UserStatus.MatchingIdentifier);
    }

    /// <summary>Offers the next chapter, or shows the ending.</summary>
    private void ShowChapterEnd(PlovraMasterData plovra, UserSaveData save)
    {
        IsReadingEnd = true;
        AttributionManager.FindInstance()?.SendChapterCompleted($"{save.ChapterId}");

        // Many a script ends in the dark, which would lie over what comes now.
        GameUIManager.Instance.FadeScreen?.Clear(FadeSeconds);
        if (GetChapterManifest(1) is { } next)
        {
            GameUIManager.Instance.ShowGameClearUI(Describe(GetChapterManifest()!), [Describe(next)], _ =>
            {
                IsReadingEnd = false;
                chapterEnd = StartTask(GoOn(plovra, save));
            });
        }
        else
        {
            AttributionManager.FindInstance()?.SendEpisodeCompleted($"{save.EpisodeId}");
            ReachChapterEnd();
            ApiManager.Instance.RequestUserStatus();
            ShowEnding(Math.Max(1, UserDataManager.Instance.EpisodeClearEndingInfo));
        }

        ScenarioInfo Describe(ManifestChapter chapter) => new(
            save.EpisodeId, GetEpisodeManifest()?.Name ?? "", chapter.Id, chapter.Name ?? "", ShopProductData.Tickets, AssetNum: 1);
    }

    private IEnumerator GoOn(PlovraMasterData plovra, UserSaveData save)
    {
        int chapterId = save.ChapterId + 1;
        yield return GlobalSceneManager.Busily(ServerRetry.UntilAccepted(
            () => ApiManager.Instance.RequestGroupEpisodeStart(
                plovra.PlovraId, save.EpisodeId, chapterId, endingId: 0, GroupScenarioIdentity, isResumed: false),
            ChapterWayOut));
        UserDataManager.Instance.ClearGameClearInfo();

        // The answer may know of a newer edition, or that the author has just taken the next chapter away.
        PlovraMasterData current = MasterDataManager.GetPlovraMasterData(plovra.PackageName ?? "") ?? plovra;
        if (current.FindLastChapter(save.EpisodeId) is > 0 and var last && last < chapterId)
            save = MoveToEdition(save, last, save.Serial);
        else
            BeginChapter(save, chapterId);

        Darken(() => StartGame(current, save, manifest: null));
    }

    /// <summary>Shows the ending that was reached, and goes back to the title.</summary>
    private void ShowEnding(int ending)
    {
        GameUIManager.Instance.TextBoxHidden = true;
        GameUIManager.Instance.OpenEndingRank(
            new()
            {
                [EndingRankPageWindow.PARAM_ENDING_ID] = ending,
                [EndingRankPageWindow.PARAM_BONUS] = UserDataManager.Instance.EpisodeClearBonusData,
            },
            _ => chapterEnd = StartTask(LeaveEnding()));
        UserDataManager.Instance.ClearGameClearInfo();
    }

    private IEnumerator StartOver()
    {
        bool isWished = false;
        yield return AskPartner(CommonWish.NewGame, isAgreed => isWished = isAgreed);
        if (!isWished)
            yield break;

        bool isAgreed = false;
        if (IsServed)
        {
            yield return AskToStartOver(answer => isAgreed = answer);
            if (!isAgreed)
                yield break;
        }

        Darken(() => StartTask(Begin()));

        IEnumerator Begin()
        {
            // What still runs must not save its place again.
            chapterEnd?.Stop();
            Pause();
            if (!isAgreed && !IsServed)
            {
                if (putAside is null)
                    StartPackage(fromStart: true);
                else
                    BeginPreviewAgain();

                yield break;
            }

            // The server may have come back while the curtain closed. Nobody can stay in the dark if it refuses.
            if (!isAgreed)
                yield return AskToStartOver(answer => isAgreed = answer);

            if (!isAgreed)
            {
                BackToHome();
                yield break;
            }

            ForgetPlace(LoadedSaveData!);
            AppManager.Instance.RestartEpisodeGroupScenario(BackToHome);
        }
    }

    private IEnumerator AskToStartOver(Action<bool> onAnswer) => CarryOut(
        () => ApiManager.Instance.RequestStartOver(GroupScenarioIdentity, LoadedSaveData!.PlovraId, LoadedSaveData.EpisodeId), onAnswer);

    /// <summary>Closes the curtain over the story, which hears no more taps, and makes a call behind it.</summary>
    private void Darken(Action onDark)
    {
        opening?.Stop();
        if (GameUIManager.FindInstance() is not { FadeScreen: { } curtain } ui)
        {
            onDark();
            return;
        }

        GameUIManager.CloseAllModals();
        ui.LockedNext = true;
        GlobalSceneManager.CloseCurtain(onClosed => curtain.Fade(FadeScreenUI.FadeType.OUT, FadeSeconds, onClosed, GameColors.Night), onDark);
    }
}
