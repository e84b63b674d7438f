using System.Security.Cryptography;

namespace Velmora.LocalServer.Stories;

/// <summary>A language of the game, as <c>content/Languages/languages.json</c> lists it.</summary>
internal sealed record Language
{
    [System.Text.Json.Serialization.JsonPropertyName("LanguageId")]
    public required int Id { get; init; }

    [System.Text.Json.Serialization.JsonPropertyName("IsoName")]
    public required string IsoName { get; init; }

    [System.Text.Json.Serialization.JsonPropertyName("Title")]
    public required string Title { get; init; }
}

/// <summary>The game's languages and their texts, as they lie on the disk at this moment.</summary>
internal sealed class Languages(string content)
{
    private string Folder => Path.Combine(content, "Languages");

    public Language[] All => DataFiles.Read<Language[]>(Path.Combine(Folder, "languages.json"));

    public Language Find(int id) => All is var all && Array.Find(all, language => language.Id == id) is { } language ? language : all[0];

    /// <summary>Changes with the texts, so that games fetch them anew only then.</summary>
    public string Version(Language language) => Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(FileOf(language))).AsSpan(..8));

    public Dictionary<string, string> Texts(Language language) => DataFiles.Read<Dictionary<string, string>>(FileOf(language));

    private string FileOf(Language language) => Path.Combine(Folder, $"{language.IsoName}.json");
}
