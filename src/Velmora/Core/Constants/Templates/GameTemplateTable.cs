namespace Velmora.Core.Constants.Templates;

/// <summary>Templates of the screens and objects that an episode uses.</summary>
public static class GameTemplateTable
{
    public static TemplateTable Paths { get; } = new(
        "Prefabs/Game/",
        ("CHAPTER_START_UI", "ChapterStartUI"),
        ("CHAPTER_END_UI", "ChapterEndUI"),
        ("LOADING_UI", "LoadingUI"),
        ("FADE_SCREEN_UI", "FadeScreenUI"),
        ("POPUP_UI", "PopupUI"),
        ("NAME_INPUT_UI", "NameInputUI"),
        ("JUMP_COMMAND_INPUT_UI", "JumpCommandInputUI"),
        ("BACKGROUND_NODE", "BackgroundNode"),
        ("CHARACTER_NODE", "CharacterNode"),
        ("CHARACTER_PACK_NODE", "CharacterPackNode"));

    public static string LoadingUI => Paths["LOADING_UI"];

    public static string FadeScreenUI => Paths["FADE_SCREEN_UI"];
}
