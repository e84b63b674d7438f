using System.Text.Json;

namespace Velmora.Tools.StoryPackages;

/// <summary>What the packer has to know of the data file that an author can put beside a story.</summary>
/// <param name="IsForTwo">Whether two players read the story together.</param>
/// <param name="Texts">What players read of it.</param>
internal sealed record DataFile(bool IsForTwo, string[] Texts)
{
    private static readonly JsonDocumentOptions AsAuthorsWrite = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <exception cref="InvalidDataException">The file cannot be read; the message says where.</exception>
    public static DataFile Read(string file)
    {
        if (!File.Exists(file))
            return new DataFile(false, []);

        try
        {
            using JsonDocument rules = JsonDocument.Parse(File.ReadAllBytes(file), AsAuthorsWrite);
            IEnumerable<JsonElement> endings = rules.RootElement.TryGetProperty("endings", out JsonElement list) ? list.EnumerateArray() : [];
            return new DataFile(
                rules.RootElement.TryGetProperty("players", out JsonElement players) && players.ToString() == "2",
                [.. TextsIn(rules.RootElement, "about"), .. endings.SelectMany(ending => TextsIn(ending, "title", "detail"))]);
        }
        catch (JsonException mistake)
        {
            throw new InvalidDataException($"{file}:{mistake.LineNumber + 1}: {mistake.Message}", mistake);
        }
        catch (InvalidOperationException mistake)
        {
            throw new InvalidDataException($"{file}: {mistake.Message}", mistake);
        }
    }

    public static JsonDocument ReadList(string file) => JsonDocument.Parse(File.ReadAllBytes(file), AsAuthorsWrite);

    /// <summary>A word in capitals is the key of a text that the game has in all its languages.</summary>
    private static IEnumerable<string> TextsIn(JsonElement record, params string[] names) => names
        .Select(name => record.TryGetProperty(name, out JsonElement text) ? text.GetString() ?? "" : "")
        .Where(text => text.Any(char.IsLower) || text.Any(letter => letter > 0x7F));
}
