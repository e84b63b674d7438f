using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Velmora.Core.Util.Files;

namespace Velmora.Debug.Preview;

/// <summary>What an editor wants: a command and its arguments.</summary>
public sealed record EditorMessage(string Command, OrderedDictionary<string, object?> Args)
{
    private const string CommandKey = "cmd_";

    /// <summary>Whether a message names a command at all.</summary>
    public static bool IsCommand(JsonObject message) => message.ContainsKey(CommandKey);

    public static EditorMessage Read(JsonObject message) => new(
        message[CommandKey] is JsonValue name && name.TryGetValue(out string? command) ? command : "",
        new(message.Where(member => member.Key != CommandKey).Select(member => KeyValuePair.Create(member.Key, ToArgument(member.Value)))));

    /// <summary>An argument, if it is there and of this very kind; nothing is converted.</summary>
    public T GetArg<T>(string name, T otherwise) => Args.GetValueOrDefault(name) is T value ? value : otherwise;

    private static object? ToArgument(JsonNode? value) => value?.GetValueKind() switch
    {
        null or JsonValueKind.Null => null,
        JsonValueKind.String => value.GetValue<string>(),
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.Number => ToNumber(value.ToJsonString()),
        _ => JsonHelper.ToJson(value),
    };

    /// <summary>A whole number that is too long for most uses stays a text.</summary>
    private static object ToNumber(string text) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int whole) ? whole
        : long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _) ? text
        : double.Parse(text, CultureInfo.InvariantCulture);
}
