using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Velmora.Wire;

/// <summary>
/// One value of what the game and its server say to each other: nothing, a yes or no, a number, a text, a list or a map.
/// Reading is strict: a value of another kind than the one asked for is a <see cref="FormatException"/>.
/// </summary>
public sealed class WireValue : IEquatable<WireValue>
{
    public static readonly WireValue Nil = new(null);

    private readonly object? content;

    private WireValue(object? content) => this.content = content;

    public bool IsNil => content is null;

    public bool IsMap => content is KeyValuePair<WireValue, WireValue>[];

    public bool IsList => content is WireValue[];

    public static implicit operator WireValue(string? text) => text is null ? Nil : new(text);

    public static implicit operator WireValue(long number) => new(number);

    public static implicit operator WireValue(double number) => new(number);

    public static implicit operator WireValue(bool flag) => new(flag);

    public static WireValue List(IEnumerable<WireValue> items) => new(items.ToArray());

    public static WireValue List(IEnumerable<string> texts) => List(texts.Select(text => (WireValue)text));

    public static WireValue List(IEnumerable<int> numbers) => List(numbers.Select(number => (WireValue)number));

    /// <summary>A map whose entries keep their order.</summary>
    public static WireValue Map(params IEnumerable<(string Key, WireValue Value)> entries) =>
        Map(entries.Select(entry => KeyValuePair.Create((WireValue)entry.Key, entry.Value ?? Nil)));

    public static WireValue Map(IEnumerable<KeyValuePair<WireValue, WireValue>> entries) => new(entries.ToArray());

    /// <summary>The value of one of the kinds that players exchange: yes or no, int, float, text or texts.</summary>
    public static WireValue Of(object? value) => value switch
    {
        null => Nil,
        bool flag => flag,
        int number => number,
        float number => number,
        string text => text,
        IEnumerable<string> texts => List(texts),
        _ => throw new ArgumentException($"Players exchange no {value.GetType().Name}.", nameof(value)),
    };

    /// <summary>Reads a value that a stranger sent. False when it is of another kind, or out of range.</summary>
    public bool TryRead<T>([NotNullWhen(true)] out T? value)
    {
        object? found = content switch
        {
            long number when typeof(T) == typeof(int) && number is >= int.MinValue and <= int.MaxValue => (int)number,
            long number when typeof(T) == typeof(float) => (float)number,
            double number when typeof(T) == typeof(float) && float.IsFinite((float)number) => (float)number,
            WireValue[] items when typeof(T) == typeof(string[]) && items.All(item => item.content is string) =>
                items.Select(item => (string)item.content!).ToArray(),
            _ => content,
        };
        value = found is T fitting ? fitting : default;
        return found is T;
    }

    /// <summary>The text; none for nothing.</summary>
    public string? AsText() => content is null or string ? (string?)content : throw Wrong("a text");

    /// <summary>A whole number of 32 bits. One with a fraction loses it.</summary>
    public int AsInt() => content switch
    {
        long number when number is >= int.MinValue and <= int.MaxValue => (int)number,
        double number when Math.Truncate(number) is >= int.MinValue and <= int.MaxValue => (int)number,
        _ => throw Wrong("a whole number of 32 bits"),
    };

    public bool AsBool() => content is bool flag ? flag : throw Wrong("a yes or no");

    /// <summary>The items of a list; none for nothing.</summary>
    public IReadOnlyList<WireValue>? AsList() => content is null or WireValue[]? (WireValue[]?)content : throw Wrong("a list");

    /// <summary>The entries of a map, in their order.</summary>
    public IReadOnlyList<KeyValuePair<WireValue, WireValue>> AsMap() =>
        content as KeyValuePair<WireValue, WireValue>[] ?? throw Wrong("a map");

    /// <summary>The entries of a map whose keys are all texts.</summary>
    public IEnumerable<(string Key, WireValue Value)> AsFields() =>
        AsMap().Select(entry => (entry.Key.AsText() ?? throw entry.Key.Wrong("a key"), entry.Value));

    /// <summary>The items of a list, each read the same way. Here nothing is no list.</summary>
    public List<T> AsListOf<T>(Func<WireValue, T> read) => [.. (AsList() ?? throw Wrong("a list")).Select(read)];

    /// <summary>The text under a key of a map; none without such a key.</summary>
    public string? TextAt(string key) => Find(key)?.AsText();

    /// <summary>The whole number under a key of a map; 0 without such a key.</summary>
    public int IntAt(string key) => Find(key)?.AsInt() ?? 0;

    /// <summary>The yes or no under a key of a map; no without such a key.</summary>
    public bool BoolAt(string key) => Find(key)?.AsBool() ?? false;

    /// <summary>The entry of a map under a key; none when it has no such key.</summary>
    public WireValue? Find(string key) => AsMap().FirstOrDefault(entry => entry.Key.content is string name && name == key).Value;

    /// <summary>The map without the entries before that key.</summary>
    public WireValue StartingAt(string key) => Map(AsMap().SkipWhile(entry => entry.Key.content is not string name || name != key));

    public bool Equals(WireValue? other) => (content, other?.content) switch
    {
        (_, _) when other is null => false,
        (WireValue[] items, WireValue[] others) => items.SequenceEqual(others),
        (KeyValuePair<WireValue, WireValue>[] entries, KeyValuePair<WireValue, WireValue>[] others) => entries.SequenceEqual(others),
        _ => Equals(content, other.content),
    };

    public override bool Equals(object? obj) => Equals(obj as WireValue);

    public override int GetHashCode() => content switch
    {
        WireValue[] items => items.Length,
        KeyValuePair<WireValue, WireValue>[] entries => entries.Length,
        _ => content?.GetHashCode() ?? 0,
    };

    /// <summary>The value in readable form, as error reports show it.</summary>
    public override string ToString() => WireText.Write(this);

    /// <summary>Hands the content to the one of these that fits it. Only the writers in this folder need it.</summary>
    internal object? Content => content;

    private FormatException Wrong(string expected)
    {
        string found = content switch
        {
            null => "nothing",
            WireValue[] items => $"a list of {items.Length}",
            KeyValuePair<WireValue, WireValue>[] => "a map",
            string => "a text",
            IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
            _ => content.ToString() ?? "",
        };
        return new FormatException($"The message holds {found} where {expected} is expected.");
    }
}
