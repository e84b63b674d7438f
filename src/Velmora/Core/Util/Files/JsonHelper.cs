using System.Text;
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

    private static readonly JsonSerializerOptions Forgiving = new(Options)
    {
        RespectNullableAnnotations = true,
        Converters = { new ForgivingLists() },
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

    /// <summary>
    /// Reads a record from a story's file. Entries of lists that do not fit are left out, and the log tells of each with its line.
    /// Nothing, and a line in the log, when the rest does not fit either.
    /// </summary>
    public static T? FromJsonFile<T>(string path, string? text)
    {
        if (text is null)
        {
            Log.Error($"\"{path}\" is missing.");
            return default;
        }

        byte[] bytes = Encoding.UTF8.GetBytes(text);
        try
        {
            T? record = ForgivingLists.Read<T>(bytes, Forgiving, out IReadOnlyList<int> leftOut);
            foreach (int place in leftOut)
            {
                string entry = Encoding.UTF8.GetString(bytes.AsSpan(place, Math.Min(40, bytes.Length - place))).ReplaceLineEndings(" ");
                Log.Error($"{path}:{1 + bytes.AsSpan(0, place).Count((byte)'\n')}: what begins with {entry} cannot be read and is left out.");
            }

            return record;
        }
        catch (Exception error) when (error is JsonException or NotSupportedException or InvalidOperationException)
        {
            Log.Error($"{path}:{1 + ((error as JsonException)?.LineNumber ?? 0)}: the file cannot be read: {error.Message}");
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
