using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Animation;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Shop;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;

namespace Velmora.UI.Game.Hud;

/// <summary>
/// A fuller bar of buttons for episodes: auto play, fast forward, the way home and a video with a reward. It serves where a
/// template carries it in place of the header.
/// </summary>
public sealed class GameUI : HXUIGameComponent, GameHudDisplay
{
    public Toggle? AutoMode { get; set; }

    /// <summary>Everything that makes room while the story goes on by itself.</summary>
    public SceneObject? Others { get; set; }

    public Button? VideoBonusButton { get; set; }

    /// <summary>Counts down to the next video.</summary>
    public Label? Timer { get; set; }

    /// <summary>Tells that there is something new in the mini-games.</summary>
    public SceneObject? Badge { get; set; }

    [Transient]
    public bool Visible
    {
        get;
        set => SceneObject.IsActive = field = value;
    }

    public override void Init()
    {
        Visible = false;
        Badge!.IsActive = UserDataManager.FindInstance()?.MiniGameStatus.IsShown == true;
        GameUIManager.Instance.OnPlovraAccelerate.Add(OnAccelerate);
        GameUIManager.Instance.OnPlovraAccelerateStops.Add(OnAccelerateStops);
    }

    public void OnTap() => Animate("tap", instead: "next");

    public void OnNext() => Animate("next", instead: "tap");

    public void OnOpenEventUI()
    {
    }

    public void OnCloseEventUI()
    {
    }

    protected override void OnFrame()
    {
        bool isOffered = UserDataManager.FindInstance() is { IsVideoBonusAvailable: true };
        VideoBonusButton!.SceneObject.IsActive = isOffered;
        if (!isOffered)
            return;

        long wait = UserDataManager.Instance.GetTimeTillVideoBonus();
        VideoBonusButton.Interactable = wait < 1;
        Timer.SetText(wait < 1 ? "" : DateTimeUtility.FormatCountdown(wait));
    }

    protected override void OnDestroyed()
    {
        GameUIManager.FindInstance()?.OnPlovraAccelerate.Remove(OnAccelerate);
        GameUIManager.FindInstance()?.OnPlovraAccelerateStops.Remove(OnAccelerateStops);
    }

    /// <summary>Templates whose buttons move have an animator.</summary>
    private void Animate(string trigger, string instead)
    {
        if (SceneObject.GetComponent<Animator>() is not { } animator)
            return;

        animator.SetTrigger(trigger);
        animator.ResetTrigger(instead);
    }

    private void OnAccelerate() => Others!.IsActive = false;

    private void OnAccelerateStops()
    {
        Others!.IsActive = true;
        AutoMode!.IsChecked = false;
    }

    private void OnAutoMode(bool isOn)
    {
        if (isOn)
            GameManager.Instance.AutoNormal();
        else
            GameManager.Instance.AutoStop();
    }

    private void OnFastFoward(bool isOn)
    {
        if (isOn)
            GameManager.Instance.Auto();
        else
            GameManager.Instance.AutoStop();
    }

    private void OnMenu() => OnTap();

    /// <summary>A bar with a button for the menu has <see cref="GameHeaderUI"/>.</summary>
    private void OnInGameMenu()
    {
    }

    private void OnHome() => GameManager.Instance.BackToHome();

    private void OnVideoBonus() => ModalMessage.Show(
        string.Format(MasterDataManager.I18N("GET_ADBONUS_POINT"), UserDataManager.Instance.VideoBonus), VideoBonus.Offer, ModalMessage.JustClose);
}
