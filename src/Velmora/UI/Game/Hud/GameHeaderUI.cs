using Velmora.Data.User;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework;
using Velmora.UI.Game.Menu;

namespace Velmora.UI.Game.Hud;

/// <summary>The buttons above the story: one lets it go on by itself or stops that, one opens the menu.</summary>
public sealed class GameHeaderUI : HXUIGameComponent, GameHudDisplay
{
    private bool isEventOpen;
    private bool wasPausedBeforeMenu;

    static GameHeaderUI() => GameLoop.Resetting += () => DisableAutoPlay = Request_BallonHelp_PauseStop = false;

    /// <summary>Keeps play paused after the menu, once.</summary>
    public static bool DisableAutoPlay { get; set; }

    /// <summary>Asks for the balloon that explains play and stop, at the next line that can be read.</summary>
    public static bool Request_BallonHelp_PauseStop { get; set; }

    public Button? MenuButton { get; set; }

    /// <summary>Shows while play is paused.</summary>
    public Button? Play { get; set; }

    /// <summary>Shows while play goes on by itself.</summary>
    public Button? Stop { get; set; }

    [Transient]
    public bool Visible
    {
        get;
        set
        {
            field = value;
            if (value)
                Open();
            else
                Hide();
        }
    }

    /// <summary>There is a line, and nothing else to look at.</summary>
    private static bool IsPlayerReading =>
        GameUIManager.Instance is { IsEnableEventUI: false, IsEndingListOpen: false, GameText: { } text }
        && text.GetContext().Length > 0
        && !GameManager.Instance.IsOpeningChapter
        && !GameUIManager.IsShowModal<HXUIModal>();

    /// <summary>Shows the balloon that explains play and stop, if it was asked for and the player has eyes for it. Once read is enough.</summary>
    public static void Show_BallonHelp_PauseStop()
    {
        if (!Request_BallonHelp_PauseStop || !IsPlayerReading)
            return;

        Request_BallonHelp_PauseStop = false;
        UserDataManager user = UserDataManager.Instance;
        if (user.UserLocal.IsViewedBallonHelpPauseStop)
            return;

        user.UserLocal.IsViewedBallonHelpPauseStop = true;
        user.SaveUserLocalData();
        ModalBalloonHelp.Show(ModalBalloonHelp.HELPTYPE_PAUSESTOP, startDelay: 1);
    }

    public override void Init() => ShowPlayState();

    public void OnTap()
    {
    }

    public void OnNext()
    {
    }

    public void OnOpenEventUI() => FollowEvent(isOpen: true);

    public void OnCloseEventUI() => FollowEvent(isOpen: false);

    public void OnPlay()
    {
        GameManager.Instance.ResumePlay();
        ShowPlayState();
    }

    public void OnStop()
    {
        GameManager.Instance.PausePlay();
        ShowPlayState();
    }

    /// <summary>Opens the menu. Play stands still meanwhile, and goes on if it did before.</summary>
    public void OnInGameMenu()
    {
        DisableAutoPlay = false;
        if (ModalCommonMenu.Show() is not null)
            PauseForMenu();
    }

    /// <summary>The same for a button that opens a menu of its own.</summary>
    public void OnMenu() => PauseForMenu();

    private void PauseForMenu()
    {
        wasPausedBeforeMenu = GameManager.Instance.IsPausedPlay;
        OnStop();
        GameUIManager.Instance.SetMenuEndEvent(RestoreAfterMenu);
    }

    protected override void OnFrame() => Show_BallonHelp_PauseStop();

    /// <summary>The player may have left the episode from the menu.</summary>
    private void RestoreAfterMenu()
    {
        if (!IsDestroyed && !wasPausedBeforeMenu && !DisableAutoPlay)
            OnPlay();

        DisableAutoPlay = false;
    }

    private void ShowPlayState()
    {
        bool isPaused = GameManager.Instance.IsPausedPlay;
        Play!.SceneObject.IsActive = isPaused && !isEventOpen;
        Stop!.SceneObject.IsActive = !isPaused && !isEventOpen;
    }

    /// <summary>A choice or challenge waits for the player, so there is nothing to play. A challenge also keeps them from the menu.</summary>
    private void FollowEvent(bool isOpen)
    {
        isEventOpen = isOpen;
        ShowPlayState();
        if (GameUIManager.FindInstance() is { IsEnableQTE: true })
            MenuButton!.Interactable = !isOpen;
    }
}
