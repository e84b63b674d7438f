namespace Velmora.Core.Util;

public static partial class CommonExtensions
{
    public static TValue GetOrDefault<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> entries, TKey key, TValue defaultValue) =>
        entries.TryGetValue(key, out TValue? value) ? value : defaultValue;

    /// <summary>Stores the value, whether or not the key was there.</summary>
    public static void AddOrSet<TKey, TValue>(this IDictionary<TKey, TValue> entries, TKey key, TValue value) => entries[key] = value;

    /// <summary>Adds all entries; a key that is there already is an error.</summary>
    public static void AddRange<TKey, TValue>(this IDictionary<TKey, TValue> entries, IEnumerable<KeyValuePair<TKey, TValue>> others)
    {
        foreach ((TKey key, TValue value) in others)
            entries.Add(key, value);
    }

    /// <summary>Takes over all entries; keys that are there already get the new value.</summary>
    public static void AddRangeOverride<TKey, TValue>(this IDictionary<TKey, TValue> entries, IEnumerable<KeyValuePair<TKey, TValue>> others)
    {
        foreach ((TKey key, TValue value) in others)
            entries[key] = value;
    }

    /// <summary>Takes over the entries whose keys are new.</summary>
    public static void AddRangeNewOnly<TKey, TValue>(this IDictionary<TKey, TValue> entries, IEnumerable<KeyValuePair<TKey, TValue>> others)
    {
        foreach ((TKey key, TValue value) in others)
            entries.TryAdd(key, value);
    }

    /// <summary>True when one of the keys is there.</summary>
    public static bool ContainsKeys<TKey, TValue>(this IDictionary<TKey, TValue> entries, IEnumerable<TKey> keys) =>
        keys.Any(entries.ContainsKey);

    /// <summary>Moves a value to another key, over any value there; a missing old key is an error.</summary>
    public static void RenameKey<TKey, TValue>(this IDictionary<TKey, TValue> entries, TKey oldKey, TKey newKey)
    {
        TValue value = entries[oldKey];
        entries.Remove(oldKey);
        entries[newKey] = value;
    }

    /// <summary>Appends to the list under the key, which is made when missing; false when there is nothing to append.</summary>
    public static bool AddToList<TKey, TValue>(this IDictionary<TKey, List<TValue>> entries, TKey key, TValue? value)
    {
        if (value is null)
            return false;

        if (!entries.TryGetValue(key, out List<TValue>? list) || list is null)
            entries[key] = list = [];

        list.Add(value);
        return true;
    }
}
