namespace Velmora.Core.Constants.Templates;

/// <summary>Templates of the pages inside dialogs.</summary>
public static class PageTemplateTable
{
    public static TemplateTable Paths { get; } = new(
        "Prefabs/Modals/",
        ("CHARACTER_PAGE", "CharacterPage"),
        ("LANGUAGE_PAGE", "LanguagePage"));

    public static string CharacterPage => Paths["CHARACTER_PAGE"];
}
