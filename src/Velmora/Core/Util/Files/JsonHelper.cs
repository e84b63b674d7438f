using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Velmora.Core.Util.Files;

/// <summary>Turns records into JSON text and back, in the number forms that saves and the server know.</summary>
public static class JsonHelper
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new SingleConverter(), new DoubleConverter(), new DecimalConverter(), new Vector2Converter(), new Vector3Converter() },
    };

    /// <summary>Reads a record; nothing when the text is empty or does not fit.</summary>
    public static T? FromJson<T>(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return default;

        try
        {
            return Parse<T>(text);
        }
        catch (Exception error) when (error is JsonException or NotSupportedException or InvalidOperationException)
        {
            return default;
        }
    }

    /// <summary>Reads any JSON text as a tree; nothing when it is not valid.</summary>
    public static JsonNode? FromJson(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return null;

        try
        {
            return JsonNode.Parse(text, documentOptions: new JsonDocumentOptions { AllowDuplicateProperties = false });
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Reads a JSON array; nothing when the text does not fit.</summary>
    public static List<T>? FromJsonList<T>(string? text) => FromJson<List<T>>(text);

    /// <summary>Writes the value's fields and properties as compact JSON.</summary>
    public static string ToJson(object? value) => JsonSerializer.Serialize(value, Options);

    /// <summary>Like <see cref="FromJson{T}"/>, but text that does not fit is an error.</summary>
    internal static T? Parse<T>(string text) => JsonSerializer.Deserialize<T>(text, Options);
}
