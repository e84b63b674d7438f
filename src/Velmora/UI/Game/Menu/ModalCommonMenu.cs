using Velmora.Core.Configuration;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Core.Util.Texts;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.Multiplayer;
using Velmora.Server.Transport;
using Velmora.Services;
using Velmora.Services.Platform;
using Velmora.Shop;
using Velmora.Shop.Presents;
using Velmora.UI.Dialogs;
using Velmora.UI.Framework;
using Velmora.UI.Game.Hud;

namespace Velmora.UI.Game.Menu;

/// <summary>
/// The menu behind the menu buttons of the title and of an episode. It shows only what there is to do here: outside a story nothing
/// can be left or begun again.
/// </summary>
public sealed class ModalCommonMenu : HXUIModal
{
    public SceneObject? Shop { get; set; }

    /// <summary>Brings tickets for a video; while the next one is on its way, it says when that comes.</summary>
    public Button? Ticket { get; set; }

    public Label? TicketNote { get; set; }

    /// <summary>Shown while a video can be watched.</summary>
    public SceneObject? GetMark { get; set; }

    /// <summary>Says when the next free ticket comes.</summary>
    public Label? TicketTime { get; set; }

    public SceneObject? Share { get; set; }

    public SceneObject? Information { get; set; }

    public SceneObject? Leave { get; set; }

    public SceneObject? Restart { get; set; }

    /// <summary>Gives the partner something.</summary>
    public SceneObject? Present { get; set; }

    /// <summary>The endings of the story that two read; who reads alone finds them on the title.</summary>
    public SceneObject? Endings { get; set; }

    /// <summary>Two are under way together. Where they meet, the pages have a way back of their own until the story begins.</summary>
    private static bool IsWithPartner => Game.IsWithPartner && (Game.IsStarting || GlobalSceneManager.Instance.CurrentScene != SceneNames.Matching);

    private static GameManager Game => GameManager.Instance;

    private static UserDataManager? User => UserDataManager.FindInstance();

    private static PlovraMasterData? Story => MasterDataManager.GetPlovraMasterData(Game.PackageName);

    /// <summary>
    /// Nobody leaves an open question for an ending, nor a partner who is about to come. Only where the partner asks for one, the
    /// player can agree from anywhere.
    /// </summary>
    private static bool CanChooseEnding => IsWithPartner && MasterDataManager.Instance.HasEndings
        && GameUIManager.FindInstance() is { IsEndingListOpen: false } ui
        && (CommonWish.EndingOf(Game.PartnerWish) is not null
            || (!ui.IsEnableEventUI && !IsWaitingForPartner));

    private static bool IsWaitingForPartner => GlobalSceneManager.IsShowModal<ModalWaitingScenario>();

    /// <summary>There is a shop with the server, and where something of the story costs something.</summary>
    private static bool HasShop => NetworkManager.FindInstance() is { IsAuthed: true }
        && Story is { } story
        && (!story.IsFree || MasterDataManager.Instance.LocalProducts.Values.Any(product => product.Price > 0 && product.PlovraId == story.PlovraId));

    /// <summary>Opens the menu. While the curtain closes there is none: it would lie over what comes next.</summary>
    public static ModalCommonMenu? Show() =>
        GlobalSceneManager.IsCurtainClosing ? null : GlobalSceneManager.ShowModal<ModalCommonMenu>(ModalTemplateTable.CommonMenu);

    public override void Init()
    {
        Shop!.IsActive = HasShop;
        Ticket!.SceneObject.IsActive = AdManager.FindInstance()?.IsRewardedVideoAvailable() == true && User is { IsVideoBonusAvailable: true };
        Share!.IsActive = MVPConfigAsset.Current.AppStoreLinkURL_menu.Length > 0;
        Information!.IsActive = !Game.IsInGame;
        Leave!.IsActive = Game.IsInGame || IsWithPartner;
        Restart!.IsActive = Game.IsInGame && Game.IsSolo;
        Present!.IsActive = IsWithPartner && HasShop;
        Endings!.IsActive = CanChooseEnding;
        ShowWaits();
    }

    /// <summary>For a menu with a row of its own for tickets.</summary>
    public void OnOpenShopTicket() => GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: false));

    protected override void OnFrame()
    {
        // A wish may come while the menu is open. No row goes away under the player's finger.
        Endings!.IsActive |= CanChooseEnding;
        ShowWaits();
    }

    private void ShowWaits()
    {
        long tillVideo = User?.GetTimeTillVideoBonus() ?? 0;
        Ticket!.Interactable = GetMark!.IsActive = tillVideo < 1;
        TicketNote!.SceneObject.IsActive = tillVideo >= 1;
        TicketNote.Text = string.Format(MasterDataManager.I18N("KVS22_S01_BUTTON_TOGETTICKET"), DateTimeUtility.FormatCountdown(tillVideo));

        // Who has run out of tickets has to know that one comes by itself.
        long tillTicket = User is { IsRefillingTicket: true } user ? user.GetTimeTillRefillTicekt() : 0;
        TicketTime!.SceneObject.IsActive = tillTicket >= 1 && Story is { IsFree: false };
        TicketTime.Text = string.Format(MasterDataManager.I18N("MENU_NEXT_TICKET"), DateTimeUtility.FormatCountdown(tillTicket));
    }

    private void OnOpenShopRuby() => GlobalSceneManager.ShowShop(ModalAssetShop.Open(isRuby: true));

    private void OnGetAdsTickect() => Close(VideoBonus.Offer);

    private void OnSetting() => ModalCommonMenuSetting.Show();

    private void OnShare()
    {
        ShareHelper.ShareAppLink(fromMenu: true, MasterDataManager.I18N("APP_SHARE_TEXT_HEAD"));
        ServerLogSender.SendMenuSelect(ServerLogSender.SelectKind.Share);
    }

    private void OnInformation() => ModalInformation.Show();

    private void OnPresent() => Close(() => ModalPresent.Show(isRuby: true));

    private void OnEndingList()
    {
        Close(() => GameUIManager.Instance.OpenEndingList(onResult: null));
        ServerLogSender.SendMenuSelect(ServerLogSender.SelectKind.ShowEndingList);
    }

    private void OnMatchingEnd()
    {
        if (Game.IsSolo)
            Ask("EPISODE_LEAVE_SESSION_SOLO_TITLE", "EPISODE_LEAVE_SESSION_SOLO_MESSAGE", "MENU_LEAVE", Game.BackToHome);
        else
            Ask("EPISODE_LEAVE_SESSION_TITLE", "EPISODE_LEAVE_SESSION_MESSAGE", "MENU_LEAVE", LeavePartner);

        ServerLogSender.SendMenuSelect(ServerLogSender.SelectKind.PlayEnd);
    }

    private static void LeavePartner()
    {
        Game.LeaveRoom();
        ServerLogSender.SendMatchingBreak(ServerLogSender.BreakReason.MenuEnd);
    }

    private void OnRestart() =>
        Ask("EPISODE_DATA_RESET_TITLE", "EPISODE_DATA_RESET_MESSAGE", "BUTTON_RESET_EPISODE", Game.BeginAgain);

    /// <summary>Asks before the player goes from the story. Who would rather stay is back in the menu.</summary>
    private static void Ask(string title, string message, string answer, Action onOk) => ModalMessage.Show(new()
    {
        [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N(title),
        [ModalMessage.PARAM_MESSAGE_TEXT] = MasterDataManager.I18N(Game.IsStoryOver ? "STORY_IS_READ" : message),
        [ModalMessage.PARAM_OKBTN_TEXT] = MasterDataManager.I18N(answer),
        [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N("MENU_STAY"),
        [ModalMessage.PARAM_IS_FAREWELL] = true,
        [ModalMessage.PARAM_CALLBACK_OK] = (Action)(() =>
        {
            // No line may go by in the dark.
            GameHeaderUI.DisableAutoPlay = true;
            onOk();
        }),
        [ModalMessage.PARAM_CALLBACK_CANCEL] = ModalMessage.JustClose,
    })?.GivesWay = true;
}
