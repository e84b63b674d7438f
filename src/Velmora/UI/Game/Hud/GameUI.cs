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
/// template carries it in place of the header, or carries no bar at all; a part that a template lacks is not missed.
/// </summary>
public sealed class GameUI : HXUIGameComponent, GameHudDisplay
{
    private bool isAccelerating;

    /// <summary>Stops the story while it goes on by itself. Without it nothing makes room: there would be no way left to stop, nor out.</summary>
    public Toggle? AutoMode { get; set; }

    /// <summary>What makes room while the story goes on by itself; where a template names nothing, all buttons do.</summary>
    public SceneObject? Others { get; set; }

    public Button? VideoBonusButton { get; set; }

    /// <summary>The button's face while there is a video, and the one while there is none.</summary>
    public SceneObject? VideoBonusOn { get; set; }

    public SceneObject? VideoBonusOff { get; set; }

    /// <summary>Counts down to the next video.</summary>
    public Label? Timer { get; set; }

    /// <summary>Tells that there is something new in the mini-games.</summary>
    public SceneObject? Badge { get; set; }

    /// <summary>How many new things there are.</summary>
    public Label? BadgeCount { get; set; }

    [Transient]
    public bool Visible
    {
        get;
        set => SceneObject.IsActive = field = value;
    }

    public override void Init()
    {
        Visible = false;
        ShowBadge(UserDataManager.FindInstance()?.MiniGameStatus.IsShown == true ? 1 : 0);
        GameUIManager.Instance.OnPlovraAccelerate.Add(OnAccelerate);
        GameUIManager.Instance.OnPlovraAccelerateStops.Add(OnAccelerateStops);
    }

    /// <summary>For a template that names its parts after what they do.</summary>
    public override void Remap()
    {
        AutoMode = GetElement<Toggle>("TogOnAutoMode");
        VideoBonusButton = GetElement<Button>("BtnOnVideoBonus");
        VideoBonusOn = Find("on");
        VideoBonusOff = Find("off");
        Timer = GetElement<Label>("timer");
        BadgeCount = GetElement<Label>("count");
        Badge = Find("Badge");
        GenericBtnsMap();
        GenericTogBtnsMap();

        SceneObject? Find(string name) => Elements.FirstOrDefault(element => element.Name == name);
    }

    /// <summary>Marks so many new things; 0 takes the mark away.</summary>
    public void ShowBadge(int count)
    {
        Badge?.IsActive = count > 0;
        BadgeCount.SetText($"{count}");
    }

    public void OnTap() => Animate("tap", instead: "next");

    public void OnNext() => Animate("next", instead: "tap");

    public void OnOpenEventUI()
    {
    }

    public void OnCloseEventUI()
    {
    }

    public void OnAutoMode(bool isOn)
    {
        if (isOn)
            GameManager.Instance.AutoNormal();
        else
            GameManager.Instance.AutoStop();
    }

    public void OnFastFoward(bool isOn)
    {
        if (isOn)
            GameManager.Instance.Auto();
        else
            GameManager.Instance.AutoStop();
    }

    protected override void OnFrame()
    {
        if (VideoBonusButton is null)
            return;

        bool isOffered = UserDataManager.FindInstance() is { IsVideoBonusAvailable: true };
        VideoBonusButton.SceneObject.IsActive = isOffered && !isAccelerating;
        if (!isOffered)
            return;

        long wait = UserDataManager.Instance.GetTimeTillVideoBonus();
        VideoBonusButton.Interactable = wait < 1;
        VideoBonusOn?.IsActive = wait < 1;
        VideoBonusOff?.IsActive = wait >= 1;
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

    private void OnAccelerate() => MakeRoom(true);

    private void OnAccelerateStops()
    {
        MakeRoom(false);
        AutoMode?.IsChecked = false;
    }

    private void MakeRoom(bool isNeeded)
    {
        if (AutoMode is null)
            return;

        isAccelerating = isNeeded;
        if (Others is not null)
            Others.IsActive = !isNeeded;
        else
            GetElements<Button>().ForEach(button => button.SceneObject.IsActive = !isNeeded);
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
