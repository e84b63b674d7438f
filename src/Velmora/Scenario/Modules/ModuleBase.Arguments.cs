using Velmora.Scenario.Parsing;

namespace Velmora.Scenario.Modules;

// How modules read what a command says.
public abstract partial class ModuleBase<T>
{
    /// <summary>
    /// The arguments from one on, by their keys. Those without a key take the names in their order; any left over are dropped.
    /// </summary>
    protected static OrderedDictionary<string, string> ParseArgs(IReadOnlyList<string> args, int start, params ReadOnlySpan<string> names)
    {
        OrderedDictionary<string, string> map = new(StringComparer.Ordinal);
        int position = 0;
        foreach (string item in args.Skip(start))
        {
            int colon = item.IndexOf(':');
            if (colon > 0)
                map[item[..colon].TrimEnd().TrimEnd('"')] = item[(colon + 1)..].TrimStart().TrimStart('"');
            else if (position < names.Length)
                map[names[position++]] = item;
        }

        return map;
    }

    protected static float ParseFloat(string? text, float defaultValue) =>
        ScriptValue.TryNumber(text, out float value) ? value : defaultValue;

    protected static float ParseSeconds(string? text, float defaultValue) =>
        ScriptValue.TrySeconds(text, out float value) ? value : defaultValue;

    protected static int ParseInt(string? text, int defaultValue) =>
        ScriptValue.TryInteger(text, out int value) ? value : defaultValue;

    protected static bool ParseBool(string? text, bool defaultValue) =>
        ScriptValue.TrySwitch(text, out bool value) ? value : defaultValue;

    /// <summary>One of several names, whatever its case; none for any other text.</summary>
    protected static TName? ParseName<TName>(string? text)
        where TName : struct, Enum => Enum.TryParse(text, ignoreCase: true, out TName value) && Enum.IsDefined(value) ? value : null;
}
