using System.Globalization;
using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;
using Velmora.Wire;

namespace Velmora.Server.Transport;

/// <summary>The server's answer to a sign-in. Nothing renews it by time.</summary>
internal sealed record OauthResponse(int IsInit, string AccessToken)
{
    /// <summary>The languages on offer, if the answer names them, in the form that other answers have.</summary>
    public WireValue? Languages { get; private init; }

    /// <exception cref="FormatException">The text is no such answer.</exception>
    public static OauthResponse Read(string text)
    {
        if (JsonHelper.FromJson(text) is not JsonObject answer)
            throw new FormatException("The answer is no object.");

        // All of these belong to an answer, although only the access token is used.
        ReadText(answer, "token_type");
        ReadNumber(answer, "expires_in");
        ReadText(answer, "refresh_token");
        return new(answer.ContainsKey("is_init") ? ReadNumber(answer, "is_init") : 0, ReadText(answer, "access_token"))
        {
            Languages = answer.TryGetPropertyValue("lang", out JsonNode? list)
                ? WireValue.List((list as JsonArray ?? throw new FormatException("The languages are no list.")).Select(ReadLanguage))
                : null,
        };
    }

    private static WireValue ReadLanguage(JsonNode? node) => node is not JsonObject language
        ? throw new FormatException("A language is no object.")
        : WireValue.Map(
            ("id", ReadNumber(language, "id")),
            ("title", ReadText(language, "title")),
            ("version", ReadText(language, "version")),
            ("iso", ReadText(language, "iso")));

    private static string ReadText(JsonObject answer, string key) =>
        answer[key] is JsonValue value && value.TryGetValue(out string? text) ? text : throw new FormatException($"The answer lacks the text \"{key}\".");

    /// <summary>A number may also come as text.</summary>
    private static int ReadNumber(JsonObject answer, string key) =>
        int.TryParse(answer[key]?.ToString(), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number)
            ? number
            : throw new FormatException($"The answer lacks the number \"{key}\".");
}
