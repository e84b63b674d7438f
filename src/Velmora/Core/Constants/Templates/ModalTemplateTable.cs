namespace Velmora.Core.Constants.Templates;

/// <summary>Templates of the dialogs.</summary>
public static class ModalTemplateTable
{
    public static TemplateTable Paths { get; } = new(
        "Prefabs/Modals/",
        ("MODAL_MESSAGE", "ModalMessage"),
        ("MODAL_LOADING", "ModalWaitingCommon"),
        ("MODAL_WAITING_SCENARIO", "ModalWaitingForSync"),
        ("MODAL_INPUT", "ModalInput"),
        ("MODAL_SEND_HEART", "ModalSendHeart"),
        ("MODAL_HEART_PRIZE", "ModalHeartPrize"),
        ("MODAL_ASSET_SHOP", "ModalAssetShop"),
        ("MODAL_PRESENT", "ModalPresent"),
        ("MODAL_CHAPTER_LIST", "ModalChapterList"),
        ("MODAL_LANGUAGE", "ModalLanguage"),
        ("MODAL_REVIEW", "ModalReview"),
        ("MODAL_EPISODE_SELECT", "ModalEpisodeSelect"),
        ("MODAL_TICKET_BONUS_AD", "ModalTicketBounusAd"),
        ("MODAL_LIST", "ModalList"),
        ("MODAL_PARTNER_FAILED", "ModalPartnerFailed"),
        ("MODAL_NEXT_CHAPTER_TITLE", "NewChapterTitle"),
        ("MODAL_LOADING_TYPE2", "ModalLoadingType2"),
        ("MODAL_ENDING_LIST", "ModalEndingList"),
        ("MODAL_COMMON_MENU", "ModalCommonMenu"),
        ("MODAL_COMMON_MENU_SETTING", "ModalCommonMenuSettingUI"),
        ("MODAL_INFORMATION", "ModalInformation"),
        ("MODAL_LICENCES", "ModalLicences"),
        ("MODAL_BALLOON_HELP", "ModalBalloonHelp"),
        ("MODAL_REVIEW_STORE", "ModalReviewStore"),
        ("MODAL_WEBVIEW", "ModalWebView"),
        ("MODAL_GETTICKET", "ModalGetTicket"),
        ("MODAL_REWARDED_VIDEO", "ModalRewardedVideo"),
        ("MODAL_CHOICE_FLAG_TUTORIAL", "ModalChoiceFlagTutorial"));

    public static string Message => Paths["MODAL_MESSAGE"];

    public static string Loading => Paths["MODAL_LOADING"];

    public static string WaitingScenario => Paths["MODAL_WAITING_SCENARIO"];

    public static string Input => Paths["MODAL_INPUT"];

    public static string HeartPrize => Paths["MODAL_HEART_PRIZE"];

    public static string AssetShop => Paths["MODAL_ASSET_SHOP"];

    public static string Present => Paths["MODAL_PRESENT"];

    public static string ChapterList => Paths["MODAL_CHAPTER_LIST"];

    public static string Language => Paths["MODAL_LANGUAGE"];

    public static string Review => Paths["MODAL_REVIEW"];

    public static string TicketBonusAd => Paths["MODAL_TICKET_BONUS_AD"];

    public static string List => Paths["MODAL_LIST"];

    public static string PartnerFailed => Paths["MODAL_PARTNER_FAILED"];

    public static string LoadingType2 => Paths["MODAL_LOADING_TYPE2"];

    public static string EndingList => Paths["MODAL_ENDING_LIST"];

    public static string CommonMenu => Paths["MODAL_COMMON_MENU"];

    public static string CommonMenuSetting => Paths["MODAL_COMMON_MENU_SETTING"];

    public static string Information => Paths["MODAL_INFORMATION"];

    public static string Licences => Paths["MODAL_LICENCES"];

    public static string BalloonHelp => Paths["MODAL_BALLOON_HELP"];

    public static string ReviewStore => Paths["MODAL_REVIEW_STORE"];

    public static string WebView => Paths["MODAL_WEBVIEW"];

    public static string GetTicket => Paths["MODAL_GETTICKET"];

    public static string RewardedVideo => Paths["MODAL_REWARDED_VIDEO"];

    public static string ChoiceFlagTutorial => Paths["MODAL_CHOICE_FLAG_TUTORIAL"];
}
