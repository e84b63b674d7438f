namespace Velmora.Core.Constants;

/// <summary>The list of language codes among the game's resources.</summary>
public static class LanguageCodeTable
{
    public const string ResourcePath = "Constants/langCodes";

    public sealed record LangCode
    {
        public string? name { get; init; }

        public string? local { get; init; }

        public string? code { get; init; }

        public string? iso6391 { get; init; }

        public string? iso63932B { get; init; }

        public string? iso63932T { get; init; }

        public string? iso6393 { get; init; }

        /// <summary>The short code where the language has one, else the long one.</summary>
        public string? langCode => string.IsNullOrEmpty(iso6391) ? iso6393 : iso6391;
    }

    public sealed record LangCodeList
    {
        public LangCode[] langs { get; init; } = [];
    }
}
