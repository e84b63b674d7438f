using System.Text.Json;
using System.Text.Json.Serialization;

namespace Velmora.Core.Util.Files;

/// <summary>Reads lists without their damaged entries, and notes where each of those begins.</summary>
internal sealed class ForgivingLists : JsonConverterFactory
{
    /// <summary>What is damaged in the text that this thread reads, in bytes from its start.</summary>
    [ThreadStatic]
    private static List<int>? damaged;

    /// <summary>Reads a record, and gives the places of the entries that it lacks.</summary>
    public static T? Read<T>(ReadOnlySpan<byte> text, JsonSerializerOptions options, out IReadOnlyList<int> leftOut)
    {
        leftOut = damaged = [];
        return JsonSerializer.Deserialize<T>(text, options);
    }

    public override bool CanConvert(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

    public override JsonConverter? CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter?)Activator.CreateInstance(typeof(ForgivingList<>).MakeGenericType(type.GetGenericArguments()));

    private sealed class ForgivingList<T> : JsonConverter<List<T>>
    {
        public override List<T> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType is not JsonTokenType.StartArray)
                throw new JsonException();

            var converter = (JsonConverter<T>)options.GetConverter(typeof(T));
            List<T> list = [];
            while (reader.Read() && reader.TokenType is not JsonTokenType.EndArray)
            {
                Utf8JsonReader entry = reader;
                try
                {
                    if (entry.TokenType is JsonTokenType.Null)
                        throw new JsonException();

                    list.Add(converter.Read(ref entry, typeof(T), options)!);
                    reader = entry;
                }
                catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
                {
                    damaged!.Add((int)reader.TokenStartIndex);
                    reader.Skip();
                }
            }

            return list;
        }

        public override void Write(Utf8JsonWriter writer, List<T> value, JsonSerializerOptions options) => throw new NotSupportedException();
    }
}
