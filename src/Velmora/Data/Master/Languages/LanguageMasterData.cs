using System.Text.Json;
using Velmora.Wire;

namespace Velmora.Data.Master.Languages;

/// <summary>A language that the player can choose.</summary>
public sealed class LanguageMasterData
{
    /// <summary>The server's number for it.</summary>
    public int LanguageId { get; set; }

    /// <summary>The language's name in its own words.</summary>
    public string? Title { get; set; } = "";

    /// <summary>The version of the language's texts.</summary>
    public string? Version { get; set; }

    /// <summary>Two letters, such as "en".</summary>
    public string? IsoName { get; set; } = "";

    public static LanguageMasterData Unpack(WireValue value) => new()
    {
        LanguageId = value.IntAt("id"),
        Title = value.TextAt("title"),
        Version = value.TextAt("version"),
        IsoName = value.TextAt("iso"),
    };

    /// <summary>Reads a language as the answer to a sign-in names it, with its number also as text.</summary>
    /// <exception cref="FormatException">Something is missing or of another kind.</exception>
    public static LanguageMasterData FromJson(JsonElement value)
    {
        try
        {
            return new LanguageMasterData
            {
                LanguageId = int.Parse(value.GetProperty("id").ToString(), System.Globalization.CultureInfo.InvariantCulture),
                Title = value.GetProperty("title").GetString(),
                Version = value.GetProperty("version").GetString(),
                IsoName = value.GetProperty("iso").GetString(),
            };
        }
        catch (Exception error) when (error is KeyNotFoundException or InvalidOperationException)
        {
            throw new FormatException("The list of languages cannot be read.", error);
        }
    }
}
