namespace Velmora.Data.Master;

/// <summary>A language that the player can choose.</summary>
public sealed class LanguageMasterData
{
    public int LanguageId { get; set; }

    /// <summary>The language's name in its own words.</summary>
    public string Title { get; set; } = "";

    /// <summary>The version of the language's texts.</summary>
    public string? Version { get; set; }

    /// <summary>Two letters, such as "en".</summary>
    public string IsoName { get; set; } = "";
}
