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
}
