using System.Globalization;
using System.Text.RegularExpressions;
using Velmora.Core.Util.Files;

namespace Velmora.Data.Stories;

/// <summary>
/// The flags of a story: named numbers that scripts test with conditions such as "(a==1)||(b>2)" and change with statements
/// such as "a = b + 1" or "a++", and named texts. A name that was never set reads 0.
/// </summary>
public sealed partial class ScenarioFlags
{
    /// <summary>The flags in the order in which they were first set; only they are saved.</summary>
    public OrderedDictionary<string, float> Numbers { get; private set; } = new(StringComparer.Ordinal);

    public OrderedDictionary<string, string> Texts { get; private set; } = new(StringComparer.Ordinal);

    /// <summary>The statement that sets a flag to 1 or 0.</summary>
    public static string MakeAssignment(string name, bool value) => MakeAssignment(name, value ? 1f : 0f);

    /// <summary>The statement that sets a flag to a number.</summary>
    public static string MakeAssignment(string name, float value) => $"{name}={Write(value)}";

    /// <summary>New flags from a JSON object of numbers; text that cannot be read gives none.</summary>
    public static ScenarioFlags Parse(string? json)
    {
        var flags = new ScenarioFlags();
        flags.FromJson(json);
        return flags;
    }

    public float Get(string? name) => Numbers.GetValueOrDefault(name ?? "");

    /// <summary>Whether a condition holds. "&amp;&amp;" and "||" bind like "*" and "+", so comparisons beside them want brackets.</summary>
    /// <param name="condition">A condition such as "(a==1)||(b>2)".</param>
    /// <param name="others">Flags of their own names, which the condition may ask for too.</param>
    public bool Check(string condition, ScenarioFlags? others = null) =>
        Eval(ToExpression(condition), name => Get(name) is not 0 and float value ? value : others?.Get(name) ?? 0) > 0;

    /// <summary>False for a text that can never hold because it is no condition.</summary>
    public static bool IsCondition(string condition) => IsExpression(ToExpression(condition));

    /// <summary>The flags that a condition asks for.</summary>
    public static IEnumerable<string> NamesIn(string condition) => Name().Matches(condition).Select(name => name.Value).Distinct();

    /// <summary>True where "&amp;&amp;" or "||" stands beside a comparison without brackets of its own, and so takes a part of it away.</summary>
    public static bool HasLooseComparison(string condition)
    {
        // From the innermost brackets outwards: what stands in a pair counts as one word for the rest.
        while (condition.IndexOf(')') is >= 0 and var close && condition.LastIndexOf('(', close) is >= 0 and var open)
        {
            if (IsLoose(condition.AsSpan((open + 1)..close)))
                return true;

            condition = $"{condition[..open]}x{condition[(close + 1)..]}";
        }

        return IsLoose(condition);

        static bool IsLoose(ReadOnlySpan<char> words) => words.ContainsAny('&', '|') && words.ContainsAny('=', '<', '>');
    }

    /// <summary>
    /// False for a text that <see cref="Apply"/> would refuse, that sets a flag to 0 because its value is no expression, or whose
    /// flag has a name that no condition can ask for.
    /// </summary>
    public static bool IsStatement(string statement) =>
        Setting().Match(statement) is { Success: true } setting && (!setting.Value.EndsWith('=') || IsExpression(statement[setting.Length..]));

    /// <summary>The value of an expression; 0 when it is not valid.</summary>
    public float Eval(string expression) => Eval(expression, Get);

    /// <summary>The value of an expression without names; not a number when it is not valid.</summary>
    public static float EvaluateNumber(string expression) => (float)FlagExpression.Evaluate(expression);

    /// <summary>Carries out a statement. False, and nothing changes, when it is none.</summary>
    public bool Apply(string statement)
    {
        int equals = statement.IndexOf('=');
        if (equals > 0)
            return Store(statement[..equals].Trim(), Eval(statement[(equals + 1)..]));

        statement = statement.Trim();
        int step = statement.EndsWith("++", StringComparison.Ordinal) ? 1 : statement.EndsWith("--", StringComparison.Ordinal) ? -1 : 0;
        if (step == 0)
            return false;

        string name = statement[..^2].TrimEnd();
        return Store(name, Get(name) + step);
    }

    public void Clear()
    {
        Numbers.Clear();
        Texts.Clear();
    }

    /// <summary>Removes every flag and text whose name starts with <paramref name="prefix"/>.</summary>
    public void Clear(string prefix)
    {
        Numbers = Without(Numbers, prefix);
        Texts = Without(Texts, prefix);
    }

    public ScenarioFlags Clone() => new()
    {
        Numbers = new OrderedDictionary<string, float>(Numbers, StringComparer.Ordinal),
        Texts = new OrderedDictionary<string, string>(Texts, StringComparer.Ordinal),
    };

    /// <summary>The numbers as a JSON object; empty text when there are none.</summary>
    public string ToJson() => Numbers.Count == 0 ? "" : JsonHelper.ToJson(Numbers);

    /// <summary>Replaces the numbers; text that cannot be read leaves none, and the answer is false.</summary>
    public bool FromJson(string? json)
    {
        Numbers.Clear();
        var numbers = JsonHelper.FromJson<OrderedDictionary<string, float>>(json);

        foreach ((string name, float value) in numbers ?? [])
            Store(name, value);

        return numbers is not null || string.IsNullOrEmpty(json);
    }

    private static string ToExpression(string condition) => condition
        .Replace("||", "+", StringComparison.Ordinal)
        .Replace("&&", "*", StringComparison.Ordinal)
        .Replace("==", "=", StringComparison.Ordinal);

    private static bool IsExpression(string expression) => FlagExpression.TryEvaluate(Name().Replace(expression, "1"), out _);

    private static float Eval(string expression, Func<string, float> valueOf)
    {
        // Every name is replaced as text: "1e5" therefore reads 10, since "e5" is a flag.
        float value = EvaluateNumber(Name().Replace(expression, name => Write(valueOf(name.Value))));
        return float.IsNaN(value) ? 0 : value;
    }

    private bool Store(string name, float value)
    {
        if (name.Length == 0)
            return false;

        if (!float.IsFinite(value))
        {
            // JSON has no infinity: one such flag would cost all of them at the next load.
            Log.Warning($"The story flag \"{name}\" would become infinite; it is set to 0.");
            value = 0;
        }

        Numbers[name] = value;
        return true;
    }

    private static OrderedDictionary<string, T> Without<T>(OrderedDictionary<string, T> map, string prefix) =>
        new(map.Where(entry => !entry.Key.StartsWith(prefix, StringComparison.Ordinal)), StringComparer.Ordinal);

    /// <summary>Seven digits, and never an exponent, which no expression could read.</summary>
    private static string Write(float value)
    {
        string text = value.ToString("G7", CultureInfo.InvariantCulture);
        return text.Contains('E') ? ((double)value).ToString($"0.{new string('#', 60)}", CultureInfo.InvariantCulture) : text;
    }

    [GeneratedRegex("[a-zA-Z_][a-zA-Z0-9_]*")]
    private static partial Regex Name();

    [GeneratedRegex(@"^\s*[a-zA-Z_][a-zA-Z0-9_]*\s*(=|(\+\+|--)\s*$)")]
    private static partial Regex Setting();
}
