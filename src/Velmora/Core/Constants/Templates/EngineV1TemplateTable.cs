namespace Velmora.Core.Constants.Templates;

/// <summary>Templates of the story engine's own interface.</summary>
public static class EngineV1TemplateTable
{
    public static TemplateTable Paths { get; } = new TemplateTable(
        "Prefabs/Game/EngineV1/",
        ("CHARACTER_MODEL", "CharacterModel"),
        ("GAME_HISTORY_UI", "GameHistoryUI"),
        ("GAME_TEXT_UI", "GameTextUI"),
        ("GAME_HEADER_UI", "GameHeaderUI"),
        ("GAME_CLEAR_UI", "GameClearUI"),
        ("CHAPTER_PURCHASE_UI", "ChapterPurchaseUI"),
        ("GAME_EVENT_TIMER", "GameEventTimer"),
        ("GAME_TEXT_SCROLLER_UI", "GameTextScrollerUI"),
        ("GAME_TEXT_SCROLLER_TALK_ITEM_UI", "GameTextScrollerTalkItemUI"),
        ("GAME_TEXT_SCROLLER_NARRATION_ITEM_UI", "GameTextScrollerNarrationItemUI"),
        ("GAME_UI", "GameUI"),
        ("IN_GAME_DEBUG_UI", "InGameDebugUI"),
        ("IN_GAME_SETTINGS_DEBUG_UI", "InGameSettingsDebugUI"),
        ("QUESTION_UI", "QuestionUI"),
        ("QUESTION_UI_CHOICE", "QuestionChoice"),
        ("PREMIUM_UI_CHOICE", "PremiumChoice"),
        ("INDIVIDUAL_MAIN_MENU", "MainMenuUI"),
        ("SPLASH_SCREEN", "SplashScreen"))
        .With("INDIVIDUAL_CNF_FILE", "Individual/config")
        .With("SHOP_COIN_ITEM", "Prefabs/Items/ShopCoinItem")
        .With("SHOP_EXCHANGE_COIN_ITEM", "Prefabs/Items/ExchangeCoinItem");

    public static string GameHeaderUI => Paths["GAME_HEADER_UI"];

    public static string GameClearUI => Paths["GAME_CLEAR_UI"];

    public static string ChapterPurchaseUI => Paths["CHAPTER_PURCHASE_UI"];

    public static string GameEventTimer => Paths["GAME_EVENT_TIMER"];

    public static string GameTextScrollerUI => Paths["GAME_TEXT_SCROLLER_UI"];

    public static string GameTextScrollerTalkItemUI => Paths["GAME_TEXT_SCROLLER_TALK_ITEM_UI"];

    public static string GameTextScrollerNarrationItemUI => Paths["GAME_TEXT_SCROLLER_NARRATION_ITEM_UI"];

    public static string InGameDebugUI => Paths["IN_GAME_DEBUG_UI"];

    public static string InGameSettingsDebugUI => Paths["IN_GAME_SETTINGS_DEBUG_UI"];

    public static string QuestionUI => Paths["QUESTION_UI"];

    public static string QuestionChoice => Paths["QUESTION_UI_CHOICE"];

    public static string PremiumChoice => Paths["PREMIUM_UI_CHOICE"];

    public static string SplashScreen => Paths["SPLASH_SCREEN"];

    /// <summary>Where the build's screen settings lie among the resources.</summary>
    public static string IndividualConfigFile => Paths["INDIVIDUAL_CNF_FILE"];
}
