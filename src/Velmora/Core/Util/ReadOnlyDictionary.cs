using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Velmora.Core.Util;

/// <summary>A view of a dictionary that shows its later changes and allows none. A view of nothing reads as empty.</summary>
public sealed class ReadOnlyDictionary<TKey, TValue>(IReadOnlyDictionary<TKey, TValue>? source = null) : IReadOnlyDictionary<TKey, TValue>
    where TKey : notnull
{
    private readonly IReadOnlyDictionary<TKey, TValue> entries = source ?? new Dictionary<TKey, TValue>();

    /// <summary>True when there is a dictionary behind the view.</summary>
    public bool IsValid { get; } = source is not null;

    public int Count => entries.Count;

    public IEnumerable<TKey> Keys => entries.Keys;

    public IEnumerable<TValue> Values => entries.Values;

    public TValue this[TKey key] => entries[key];

    public bool ContainsKey(TKey key) => entries.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => entries.TryGetValue(key, out value);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => entries.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
