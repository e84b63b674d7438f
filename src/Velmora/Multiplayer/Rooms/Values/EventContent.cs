using Velmora.Wire;

namespace Velmora.Multiplayer.Rooms.Values;

/// <summary>
/// What an event says: values under the keys 1, 2, 3 and so on. Nothing that arrives is trusted: a value that is not there, of another
/// kind or out of range is a <see cref="FormatException"/>.
/// </summary>
public sealed class EventContent(IReadOnlyDictionary<byte, WireValue> values)
{
    public IReadOnlyDictionary<byte, WireValue> Values => values;

    public static EventContent Of(params object?[] values) =>
        new(values.Index().ToDictionary(item => (byte)(item.Index + 1), item => WireValue.Of(item.Item)));

    public T Get<T>(byte key) => values.GetValueOrDefault(key) is { } value && value.TryRead(out T? found)
        ? found
        : throw new FormatException($"There is no {typeof(T).Name} under {key}.");

    /// <summary>A whole number from 0 to a highest one.</summary>
    public int GetNumber(byte key, int highest) => Get<int>(key) is >= 0 and int number && number <= highest
        ? number
        : throw new FormatException($"The number under {key} is out of range.");

    /// <summary>One of the members of an enumeration, or several where it has flags.</summary>
    public T GetEnum<T>(byte key)
        where T : struct, Enum
    {
        int number = Get<int>(key);
        return EnumRange<T>.Includes(number)
            ? (T)Enum.ToObject(typeof(T), number)
            : throw new FormatException($"{number} is no {typeof(T).Name}.");
    }

    private static class EnumRange<T>
        where T : struct, Enum
    {
        private static readonly int[] Members = [.. Enum.GetValues<T>().Select(member => Convert.ToInt32(member, null))];
        private static readonly int AllFlags = typeof(T).IsDefined(typeof(FlagsAttribute), false) ? Members.Aggregate(0, (all, one) => all | one) : 0;

        public static bool Includes(int number) => Members.Contains(number) || (AllFlags != 0 && (number & ~AllFlags) == 0);
    }
}
