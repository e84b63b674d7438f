namespace Velmora.Wire;

/// <summary>
/// What a game and the room service say to each other: a word and what belongs to it, in a fixed order. Reading is strict, as neither
/// side trusts the other: whatever is missing or of another kind is a <see cref="FormatException"/>.
/// </summary>
public sealed class RoomMessage
{
    private readonly IReadOnlyList<WireValue> values;

    public RoomMessage(string word, params IEnumerable<WireValue> values)
        : this(WireValue.List([word, .. values]))
    {
    }

    /// <summary>What stands in a list, read as strictly as a message.</summary>
    public RoomMessage(WireValue list) => values = list.AsListOf(value => value);

    public string Word => TextAt(0);

    /// <summary>A table: a map from texts to values of the kinds that players exchange.</summary>
    public static WireValue Table(IEnumerable<KeyValuePair<string, WireValue>> entries) =>
        WireValue.Map(entries.Select(entry => (entry.Key, entry.Value)));

    public static IReadOnlyDictionary<string, WireValue> ReadTable(WireValue value) =>
        value.AsFields().ToDictionary(entry => entry.Key, entry => Checked(entry.Value), StringComparer.Ordinal);

    public static RoomMessage Read(ReadOnlyMemory<byte> bytes) => new(WireFormat.Read(bytes));

    public byte[] Write() => WireFormat.Write(WireValue.List(values));

    /// <summary>The value at a place; the word itself stands at 0.</summary>
    public WireValue this[int index] =>
        index < values.Count ? values[index] : throw new FormatException($"The message has only {values.Count} values.");

    public string TextAt(int index) => this[index].AsText() ?? throw new FormatException("The message lacks a text.");

    public int IntAt(int index) => this[index].TryRead(out int number) ? number : throw new FormatException("The message lacks a number.");

    public bool BoolAt(int index) => this[index].AsBool();

    public IReadOnlyDictionary<string, WireValue> TableAt(int index) => ReadTable(this[index]);

    /// <summary>What an event says: values under whole numbers from 1 to 255.</summary>
    public IReadOnlyDictionary<byte, WireValue> ContentAt(int index) => this[index].AsMap().ToDictionary(
        entry => entry.Key.TryRead(out int key) && key is >= 1 and <= byte.MaxValue
            ? (byte)key
            : throw new FormatException("An event has a key that is none."),
        entry => Checked(entry.Value));

    public override string ToString() => WireValue.List(values).ToString();

    private static WireValue Checked(WireValue value) => value.IsMap || (value.IsList && !value.TryRead(out string[]? _))
        ? throw new FormatException("Players exchange single values and lists of texts.")
        : value;
}
