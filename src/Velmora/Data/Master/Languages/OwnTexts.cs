namespace Velmora.Data.Master.Languages;

/// <summary>The texts that the game brings along, so that a player can read every message before the server has spoken, and without it.</summary>
public static class OwnTexts
{
    private const string Folder = "Languages/";

    public static IReadOnlyList<LanguageMasterData> Languages =>
        Engine.Resources.Load<List<LanguageMasterData>>(Folder + "languages") ?? [];

    public static bool Has(string? isoName) => Languages.Any(language => language.IsoName == isoName);

    /// <summary>The text of a key in a language, or in the first one when the game has nothing in that; none for an unknown key.</summary>
    public static string? Find(string key, string? isoName) =>
        (Languages.FirstOrDefault(language => language.IsoName == isoName) ?? Languages.FirstOrDefault()) is { } language
            ? Engine.Resources.Load<Dictionary<string, string>>(Folder + language.IsoName)?.GetValueOrDefault(key)
            : null;
}
