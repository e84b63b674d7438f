using Velmora.Wire;

namespace Velmora.LocalServer.Rooms;

/// <summary>What is told of a room or of a player, and kept for those who come later.</summary>
internal sealed class Properties
{
    private const int Longest = 64 * 1024;

    private readonly Dictionary<string, WireValue> values = new(StringComparer.Ordinal);

    /// <summary>Counted along: whoever changes one word of a long table must not make others wait while all of it is measured.</summary>
    private int length;

    /// <exception cref="FormatException">There would be too many. Nothing has changed then.</exception>
    public void Change(IReadOnlyDictionary<string, WireValue> changes)
    {
        int changed = length + changes.Sum(change =>
            LengthOf(change.Key, change.Value) - (values.TryGetValue(change.Key, out WireValue? old) ? LengthOf(change.Key, old) : 0));
        if (changed > Longest)
            throw new FormatException("There would be too many properties.");

        foreach ((string key, WireValue value) in changes)
            values[key] = value;

        length = changed;
    }

    public WireValue ToWire() => RoomMessage.Table(values);

    private static int LengthOf(string key, WireValue value) => WireFormat.Write(key).Length + WireFormat.Write(value).Length;
}
