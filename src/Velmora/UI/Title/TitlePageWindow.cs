using System.Collections;
using Velmora.Core.Configuration;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Server.Transport;
using Velmora.Services;
using Velmora.Shop.Reviews;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Menu;
using Velmora.UI.Login;

namespace Velmora.UI.Title;

/// <summary>The home of a story between its episodes: go on with it or begin anew, look at its endings, change the language.</summary>
public sealed class TitlePageWindow : HXUIWindow
{
    private bool isLeaving;
    private FrameTask? startOver;

    /// <summary>The button for a story that was not begun yet.</summary>
    public SceneObject? Begin { get; set; }

    /// <summary>The button for one that was.</summary>
    public SceneObject? Resumption { get; set; }

    /// <summary>Holds what else there is to begin: this story anew, or the one for the other kind of play.</summary>
    public SceneObject? Others { get; set; }

    public SceneObject? BeginAgain { get; set; }

    public SceneObject? EndingList { get; set; }

    /// <summary>Marks an ending that the player has not seen in the list yet.</summary>
    public SceneObject? NewMark { get; set; }

    /// <summary>Tells once that there is a list now.</summary>
    public SceneObject? EndingReleased { get; set; }

    public SceneObject? PlaySolo { get; set; }

    public SceneObject? PlayGroup { get; set; }

    public SceneObject? Language { get; set; }

    /// <summary>Without the server's word of the story it is played from the package beside the game.</summary>
    private static bool IsSignedIn =>
        NetworkManager.FindInstance() is { IsAuthed: true, IsOffline: false } && MasterDataManager.GetPlovraMasterData(Game.PackageName) is not null;

    private static GameManager Game => GameManager.Instance;

    private static PlayerEndingData? Player => UserDataManager.Instance.PlayerData;

    public override void Open()
    {
        base.Open();
        if (Game.PackageName.Length == 0)
            Game.SetPackageName(MVPConfigAsset.Current.PackageName, isSolo: true);

        LoginScreen.StopLookingForFriend();
        isLeaving = false;
        bool wasBegun = Game.HasPlaceToContinue();
        Begin!.IsActive = !wasBegun;
        Resumption!.IsActive = BeginAgain!.IsActive = wasBegun;
        EndingList!.IsActive = EndingReleased!.IsActive = false;

        bool hasBoth = LoginScreen.CanChooseKindOfPlay;
        PlaySolo!.IsActive = hasBoth && !Game.IsSolo;
        PlayGroup!.IsActive = hasBoth && Game.IsSolo;
        Others!.IsActive = wasBegun || hasBoth;
        Language!.IsActive = LanguageChoice.IsOffered;
        UIManager.Instance.FadeCanvas(true);
        StartTask(AskServer());
    }

    private void OnClickMenu() => ModalCommonMenu.Show();

    private void OnClickLanguage() => LanguageChoice.Offer();

    /// <summary>What the story sells, for the menu, and its endings come when they come; nobody has to wait for them.</summary>
    private IEnumerator AskServer()
    {
        while (!IsSignedIn && !NetworkManager.IsServerLeft)
            yield return null;

        ApiManager server = ApiManager.Instance;
        if (MasterDataManager.GetPlovraMasterData(Game.PackageName) is { } story)
            server.RequestLocalProductList(Game.GroupScenarioIdentity, story.PlovraId, story.FirstEpisodeId, isQuiet: true);

        UserScenarioSaveData play = Game.LoadedScenarioSaveData;
        yield return server.RequestGetPlayerData(play);
        ServerAnswer<EndingListResponse?> list = server.RequestGetEndingList(Player?.PlayerId ?? 0, play);
        yield return list;
        if (!isLeaving)
            ShowEndings(list.Value?.Endings.Count ?? 0);
    }

    private void ShowEndings(int count)
    {
        bool hasOpened = Player is { OpenEndingIds.Count: > 0 };
        // The ending should go on sounding; who has looked at the list is ready to talk.
        if (hasOpened && (count < 2 || Player is { IsEndingNew: false }))
            ModalReview.ShowStoryReview(null, null, hideOtherModals: false);

        if (count < 2)
            return;

        EndingList!.IsActive = hasOpened;
        NewMark!.IsActive = Player is { IsEndingNew: true };
        EndingReleased!.IsActive = hasOpened && !UserDataManager.Instance.UserLocal.IsEndingReleaseDisplayed(Player!.PlayerId);
    }

    /// <summary>Two find their place through the lobby, where the partner's game follows.</summary>
    private void OnClickContinue() => Leave(() =>
    {
        if (!Game.IsSolo)
            Game.JoinPartnerInLobby();
        else if (IsSignedIn)
            AppManager.Instance.StartLastEpisodeGroupScenario(ComeBack);
        else
            PlayPackage(fromStart: false);
    });

    private void OnClickBegin() => Leave(() =>
    {
        if (IsSignedIn || !Game.IsSolo)
            StartOver();
        else
            PlayPackage(fromStart: true);
    });

    private void OnClickNewGame() => ModalMessage.Show(new()
    {
        [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("EPISODE_DATA_RESET_TITLE"),
        [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N("EPISODE_DATA_RESET_MESSAGE"),
        [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N("TITLE_BEGIN_AGAIN"),
        [ModalMessage.PARAM_CALLBACK_OK] = (Action)OnClickBegin,
        [ModalMessage.PARAM_CALLBACK_CANCEL] = ModalMessage.JustClose,
        [ModalMessage.PARAM_IS_FAREWELL] = true,
    });

    private void OnClickEndingList()
    {
        NoteEndingReleased();
        Leave(() => UIManager.ChangeWindow("Windows/EndingListPage", new() { [EndingListPageWindow.PARAM_IS_TITLE] = true }));
    }

    private void OnClickUnlockEnding()
    {
        ServerLogSender.SendScenarioUnlockEnding();
        NoteEndingReleased();
        Leave(() => UIManager.ChangeWindow("Windows/EndingTutorialPage"));
    }

    private void OnClickNewSoloGame() => ChangeKindOfPlay(isSolo: true);

    private void OnClickNewGroupGame() => ChangeKindOfPlay(isSolo: false);

    private void StartOver() => startOver = StartTask(StartOverOnServer());

    private IEnumerator StartOverOnServer()
    {
        yield return Game.AskPartner(CommonWish.NewGame, isAgreed => isLeaving = isAgreed);
        if (!isLeaving || MasterDataManager.GetPlovraMasterData(Game.PackageName) is not { } story)
            yield break;

        yield return GlobalSceneManager.Busily(ServerRetry.UntilAccepted(
            () => ApiManager.Instance.RequestStartOver(Game.GroupScenarioIdentity, story.PlovraId, story.FirstEpisodeId),
            Game.FindWayOut(ReadOffline)));
        Game.NoteEndingsSeen();
        GameManager.ForgetPlace(GameManager.LoadSaveDataCreateIfMissing(story.PlovraId, story.FirstEpisodeId, GameManager.DEFAULT_SAVE_SLOT));
        AppManager.Instance.RestartEpisodeGroupScenario(ComeBack);

        void ReadOffline()
        {
            startOver!.Stop();
            AppManager.Instance.LeaveServer();
            PlayPackage(fromStart: true);
        }
    }

    /// <summary>Without a server the story comes from the package beside the game.</summary>
    private void PlayPackage(bool fromStart)
    {
        if (AppManager.HasToLogIn)
        {
            if (fromStart)
                Game.ForgetPlace();

            AppManager.Instance.LogInAgain();
            return;
        }

        Game.StartPackage(fromStart, ComeBack);
    }

    /// <summary>What was to follow did not come; the player has been told why.</summary>
    private void ComeBack() => isLeaving = false;

    private void ChangeKindOfPlay(bool isSolo) => Leave(() => StartTask(ChangeKindOfPlayTo(isSolo)));

    private static IEnumerator ChangeKindOfPlayTo(bool isSolo)
    {
        if (isSolo)
            yield return GlobalSceneManager.Busily(LeaveStoryForTwo());

        LoginScreen.ChangeKindOfPlay(isSolo, isAtTitle: !isSolo);
        if (isSolo)
            ServerLogSender.SendScenarioMoveToSS();
        else
            ServerLogSender.SendScenarioMoveToGS();

        if (NetworkManager.IsServerLeft)
        {
            AppManager.Instance.LogInAgain();
            yield break;
        }

        LoginScreen.SkipsSignIn = true;
        GlobalSceneManager.ReloadLoginScene();
    }

    private static IEnumerator LeaveStoryForTwo()
    {
        yield return Game.NoteEndingsSeen();
        if (GroupScenarioManager.Instance is not { IsInitialized: true } session)
            yield break;

        // The partner hears that nobody comes back.
        yield return session.LeaveRoom(isNotify: true);
        session.DeleteClient();
    }

    private void NoteEndingReleased()
    {
        if (!EndingReleased!.IsActive)
            return;

        UserDataManager.Instance.UserLocal.AddEndingReleaseDisplayedPlayerId(Player!.PlayerId);
        UserDataManager.Instance.SaveUserLocalData();
    }

    /// <summary>The page can be left once.</summary>
    private void Leave(Action next)
    {
        if (isLeaving)
            return;

        isLeaving = true;
        next();
    }
}
