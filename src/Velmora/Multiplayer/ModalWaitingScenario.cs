using System.Numerics;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Master;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Endings;
using Velmora.UI.Framework;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game;
using Velmora.UI.Game.Menu;

namespace Velmora.Multiplayer;

/// <summary>Tells the player for whom the game waits. It keeps the taps from what lies behind it, but the menu can be opened.</summary>
public sealed class ModalWaitingScenario : HXUIModal
{
    /// <summary>The seconds after which the wait ends; not there when nobody knows.</summary>
    public const string PARAM_TIMER_ENABLE = "timer_enable";

    public const string PARAM_MENU_BTN = "menu_btn";

    private const float DotSeconds = 0.5f;
    private const int Dots = 3;

    /// <summary>The dots come one by one, and the last one stays a little longer.</summary>
    private const float DotCycle = 2.5f;

    /// <summary>Where nothing is written on the pages before a story, seen from the upper edge.</summary>
    private const float HeightOnPages = -348;

    /// <summary>What the partner's wish takes up, which stands in the same place.</summary>
    private const float WishHeight = 100;

    private float dotClock;
    private float heightInStory;
    private double start;

    /// <summary>How the dialog shows its menu button.</summary>
    public enum Visibility
    {
        None = 0,
        Visible = 1,

        /// <summary>It can be pressed where the menu button behind it is seen.</summary>
        Invisible = 2,
    }

    /// <summary>What is read. In a story, and on the page of its endings, it lies right below the buttons.</summary>
    public LayoutTransform? Notice { get; set; }

    public Label? Message { get; set; }

    public Label? DotsLabel { get; set; }

    /// <summary>Shown while nobody knows how long it takes.</summary>
    public SceneObject? Light { get; set; }

    /// <summary>Shown while there is an end to it.</summary>
    public SceneObject? Clock { get; set; }

    public Image? Gauge { get; set; }

    public Label? Seconds { get; set; }

    public Button? MenuButton { get; set; }

    /// <summary>Takes the taps; whoever wants those to pass switches it off.</summary>
    public Button? BtnBlock { get; set; }

    public override bool IsSign => true;

    /// <summary>The player looks for the ending that the partner wishes, and needs the page for it. Once both have agreed, there is nothing to look for.</summary>
    private bool IsAside => !IsTimed && !GameManager.Instance.IsStarting && GameUIManager.FindInstance() is { IsEndingListOpen: true };

    private bool IsTimed => Data.ContainsKey(PARAM_TIMER_ENABLE);

    /// <param name="menuButton">Whether the menu can be opened meanwhile.</param>
    /// <param name="seconds">How long the wait can last; none when nobody knows.</param>
    public static ModalWaitingScenario? Show(Visibility menuButton, float? seconds = null)
    {
        var parameters = new UIParameters();
        if (seconds is not null)
            parameters[PARAM_TIMER_ENABLE] = seconds;

        if (menuButton is not Visibility.None)
            parameters[PARAM_MENU_BTN] = menuButton;

        return GlobalSceneManager.ShowModal<ModalWaitingScenario>(ModalTemplateTable.WaitingScenario, parameters, hideOtherModals: false);
    }

    public override void Init()
    {
        start = Engine.Clock.RealTime;
        heightInStory = Notice!.AnchoredPosition.Y;
        Light!.IsActive = !IsTimed;
        Clock!.IsActive = IsTimed;
        MenuButton!.SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = GetParameter<Visibility>(PARAM_MENU_BTN) is Visibility.Visible ? 1 : 0;
        MakeRoom();
        ShowMessage();
        ShowTime();
    }

    protected override void OnFrame()
    {
        dotClock = dotClock + Engine.Clock.DeltaTime > DotCycle ? 0 : dotClock + Engine.Clock.DeltaTime;
        int count = Math.Min((int)(dotClock / DotSeconds), Dots);
        DotsLabel!.Text = string.Concat(Enumerable.Repeat(MasterDataManager.I18N("KVS33_WAITING_DOT"), count));
        MakeRoom();
        ShowMessage();
        ShowTime();
    }

    private void MakeRoom()
    {
        Notice!.SceneObject.IsActive = BtnBlock!.SceneObject.IsActive = !IsAside;
        MenuButton!.SceneObject.IsActive = !IsAside && GetParameter<Visibility>(PARAM_MENU_BTN) is not Visibility.None;
        bool isBelowButtons = GameManager.Instance.IsInGame
            || (UIManager.FindInstance() is not null && UIManager.GetActiveWindow() is EndingListPageWindow);
        float height = isBelowButtons ? heightInStory - (PartnerWishItem.Wish is null ? 0 : WishHeight) : HeightOnPages;
        Notice.AnchoredPosition = new Vector2(0, height);
    }

    private void ShowMessage() => Message!.Text = PartnerAway.Notice
        ?? PartnerName.Fill(MasterDataManager.I18N(IsTimed ? "KVS33_WAITING_DECITION" : "KVS33_WAITING_CATCH_UP"));

    private void ShowTime()
    {
        if (GetParameter<float?>(PARAM_TIMER_ENABLE) is not { } seconds)
            return;

        float left = MathF.Max(0, seconds - (float)(Engine.Clock.RealTime - start));
        Seconds!.Text = $"{MathF.Ceiling(left)}";
        Gauge!.FillAmount = left / seconds;
    }

    private void OnClickMenu() => ModalCommonMenu.Show();
}
