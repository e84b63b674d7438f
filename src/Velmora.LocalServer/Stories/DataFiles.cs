using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Velmora.Engine.Platform;

namespace Velmora.LocalServer.Stories;

/// <summary>
/// Reads the data files that people write. A name that means nothing is a mistake, not a comment. What a file leaves out keeps the
/// value of the class, but only in properties with a setter.
/// </summary>
[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, UseStringEnumConverter = true,
    ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    RespectNullableAnnotations = true, Converters = [typeof(CountReader)])]
[JsonSerializable(typeof(StoryRules))]
[JsonSerializable(typeof(PlayerRules))]
[JsonSerializable(typeof(Dictionary<string, string>))]
[JsonSerializable(typeof(Dictionary<string, double>))]
[JsonSerializable(typeof(Language[]))]
internal sealed partial class DataFiles : JsonSerializerContext
{
    /// <summary>What a class reckons from its other values has no place in a file.</summary>
    private static JsonSerializerOptions Writable => field ??= new(Default.Options) { TypeInfoResolver = Default.WithAddedModifier(RemoveReckoned) };

    /// <exception cref="InvalidDataException">The file is missing or has a mistake; the message says where.</exception>
    public static T Read<T>(string file)
    {
        try
        {
            return JsonSerializer.Deserialize(ReadBytes(file), (JsonTypeInfo<T>)Writable.GetTypeInfo(typeof(T)))
                ?? throw new InvalidDataException($"{file} is empty.");
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{file}:{error.LineNumber + 1}: {Describe(error)}", error);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new InvalidDataException(error.Message, error);
        }
    }

    /// <summary>The names that can stand in the place of a class; none where any name can.</summary>
    public static IEnumerable<JsonPropertyInfo> NamesIn(Type type) => Writable.GetTypeInfo(type).Properties;

    /// <summary>The file without the mark that editors on Windows begin it with.</summary>
    public static ReadOnlySpan<byte> ReadBytes(string file) =>
        BusyFile.Retry(() => File.ReadAllBytes(file)) is var bytes && bytes is [0xEF, 0xBB, 0xBF, ..] ? bytes.AsSpan(3) : bytes;

    /// <summary>The line in which a name stands; 0 for none.</summary>
    /// <param name="file">The data file.</param>
    /// <param name="depth">How many brackets are open there.</param>
    /// <param name="name">What stands in front of the colon.</param>
    /// <param name="number">What has to stand behind it, if that matters.</param>
    public static int FindLine(string file, int depth, string name, int? number = null)
    {
        ReadOnlySpan<byte> text = ReadBytes(file);
        var reader = new Utf8JsonReader(text, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        while (reader.Read())
        {
            if (reader.TokenType != JsonTokenType.PropertyName || reader.CurrentDepth != depth || !reader.ValueTextEquals(name))
                continue;

            int line = text[..(int)reader.TokenStartIndex].Count((byte)'\n') + 1;
            if (number is null || (reader.Read() && reader.TokenType is JsonTokenType.Number && reader.GetDouble() == number))
                return line;
        }

        return 0;
    }

    private static void RemoveReckoned(JsonTypeInfo type)
    {
        foreach (JsonPropertyInfo reckoned in type.Properties.Where(property => property.Set is null).ToArray())
            type.Properties.Remove(reckoned);
    }

    /// <summary>People who write these files know nothing of the classes that the reader speaks of.</summary>
    private static string Describe(JsonException error)
    {
        string name = error.Path is null or "$" ? "The file" : $"\"{error.Path.Split('.')[^1].Split('[')[0]}\"";
        return error.Message.Split(" Path: ")[0] switch
        {
            var text when text.Contains("could not be mapped", StringComparison.Ordinal) => $"there is no {name} here.",
            var text when text.Contains("setting null", StringComparison.Ordinal) => $"{name} has no value.",
            var text when text.Split("converted to ") is [_, var type] => $"{name} wants {Describe(type.TrimEnd('.'))}.",
            var text when text.Split("properties including: ") is [_, var missing] => $"{name} lacks {missing}",
            var text => text,
        };
    }

    private static string Describe(string type) => type switch
    {
        "System.Int32" => "a whole number",
        "System.Double" => "a number",
        "System.String" => "a text in quotation marks",
        "System.Boolean" => "true or false",
        _ when Type.GetType(type) is { IsEnum: true } words => string.Join(" or ", Enum.GetNames(words).Select(word => $"\"{word.ToLowerInvariant()}\"")),
        _ when type.EndsWith("[]", StringComparison.Ordinal) => "a list in [ ]",
        _ => "names with values in { }",
    };

    /// <summary>Prices, minutes and the like: none of these numbers can be below 0.</summary>
    private sealed class CountReader : JsonConverter<int>
    {
        public override int Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
            reader.GetInt32() is >= 0 and var count ? count : throw new JsonException($"{reader.GetInt32()} is below 0.");

        public override void Write(Utf8JsonWriter writer, int value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }
}
