namespace Velmora.Debug.Storyloom;

/// <summary>
/// Reads a record from a table of the authoring tool. For each known key it says where the value goes; what nobody knows is passed
/// over, and nothing is converted.
/// </summary>
internal sealed class TableFields<T> : Dictionary<string, Action<T, TableValue>>
{
    public T Fill(T record, IReadOnlyDictionary<object, object?> table)
    {
        foreach ((object key, object? value) in table)
        {
            if (key is string name && TryGetValue(name, out Action<T, TableValue>? set))
                set(record, new TableValue(name, value));
        }

        return record;
    }
}

/// <summary>A value of a table: a text, a number, a truth, a list or another table.</summary>
internal readonly record struct TableValue(string Key, object? Value)
{
    /// <summary>A text, which may be absent.</summary>
    public string? Text => Value is null or string ? (string?)Value : throw Wrong();

    public IReadOnlyDictionary<object, object?> Table => Need<IReadOnlyDictionary<object, object?>>();

    /// <summary>The entries of a table whose keys are texts.</summary>
    public IEnumerable<KeyValuePair<string, TableValue>> Entries
    {
        get
        {
            TableValue self = this;
            return Table.Select(entry => entry.Key is string key ? KeyValuePair.Create(key, new TableValue(key, entry.Value)) : throw self.Wrong());
        }
    }

    /// <summary>The tables of a list.</summary>
    public IEnumerable<IReadOnlyDictionary<object, object?>> Tables
    {
        get
        {
            string key = Key;
            return Need<IReadOnlyList<object?>>().Select(item => new TableValue(key, item).Table);
        }
    }

    /// <summary>The value, which must be there and of this very kind.</summary>
    public T Need<T>()
        where T : notnull => Value is T value ? value : throw Wrong();

    private InvalidDataException Wrong() => new($"\"{Key}\" has {(Value is null ? "no value" : $"a value of another kind: {Value}")}.");
}
