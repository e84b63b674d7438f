namespace Velmora.Scenario.Parsing;

/// <summary>
/// Reads the "key:value" arguments of a line. An argument without a value counts as missing; of several, the last one
/// holds. A value that does not fit is told, and counts as missing too.
/// </summary>
internal readonly struct ScriptArguments(IReadOnlyList<string> arguments, Action<string> tell)
{
    private delegate bool Reader<T>(string text, out T value);

    /// <summary>Every value given for the key, in order.</summary>
    public IEnumerable<string> Values(string key)
    {
        foreach (string argument in arguments)
            if (ScriptParserV1.GetArgumentValue(argument, key) is { Length: > 0 } value)
                yield return value;
    }

    public string Text(string key) => Values(key).LastOrDefault("");

    public IReadOnlyList<string> Items(string key) =>
        Text(key) is { Length: > 0 } text ? text.Split(',', StringSplitOptions.TrimEntries) : [];

    public float Number(string key) => Read<float>(key, ScriptValue.TryNumber);

    public int Integer(string key) => Read<int>(key, ScriptValue.TryInteger);

    public bool Switch(string key) => Read<bool>(key, ScriptValue.TrySwitch);

    /// <summary>Reads a whole number of which a wrong one counts as 0.</summary>
    public int LenientInteger(string key) => ScriptValue.TryInteger(Text(key), out int value) ? value : 0;

    private T Read<T>(string key, Reader<T> read)
        where T : struct
    {
        T result = default;

        foreach (string value in Values(key))
            if (!read(value, out result))
                tell($"\"{key}{value}\" has a wrong value");

        return result;
    }
}
