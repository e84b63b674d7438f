namespace Velmora.Scenario.Modules;

public abstract partial class ModuleBase<T>
{
    /// <summary>
    /// Makes the applied list hold the same names as the target, in its order, and tells the module what that means for the stage.
    /// Values that were in the applied list already are brought in step by <paramref name="update"/>, which may also take the
    /// entry out of both lists.
    /// </summary>
    protected static void SyncLists<V>(
        NamedList<V> target,
        NamedList<V> applied,
        Action<string, V> add,
        Action<string, V, V> update,
        Action<string> remove)
        where V : class
    {
        for (int i = 0; i < target.entries.Count;)
        {
            (string name, V wanted) = target.entries[i];
            int place = applied.entries.FindIndex(i, entry => entry.Key == name);
            if (place < 0)
            {
                add(name, wanted);
                applied.entries.Insert(i, new(name, Clone(wanted)!));
            }
            else
            {
                applied.entries.Move(place, i);
                update(name, wanted, applied.entries[i].Value);
            }

            if (i < target.entries.Count && target.entries[i].Key == name)
                i++;
        }

        while (applied.entries.Count > target.entries.Count)
        {
            remove(applied.entries[target.entries.Count].Key);
            applied.entries.RemoveAt(target.entries.Count);
        }
    }

    /// <summary>Records by their names, in the order in which they are drawn: the last one is in front.</summary>
    public sealed class NamedList<V>
        where V : class
    {
        public List<KeyValuePair<string, V>> entries = [];

        public IEnumerable<string> GetNames() => entries.Select(entry => entry.Key);

        public V? Get(string? name) => entries.Find(entry => entry.Key == name).Value;

        /// <summary>Replaces the record of this name where it stands, or puts a new one in front.</summary>
        public void Set(string name, V value)
        {
            int place = IndexOf(name);
            if (place < 0)
                entries.Add(new(name, value));
            else
                entries[place] = new(name, value);
        }

        public void Remove(string name)
        {
            if (IndexOf(name) is int place and >= 0)
                entries.RemoveAt(place);
        }

        public void Clear() => entries.Clear();

        public int IndexOf(string? name) => entries.FindIndex(entry => entry.Key == name);

        /// <inheritdoc cref="CommonExtensions.Reorder"/>
        public bool Reorder(string? first, string? second) => entries.Reorder(IndexOf(first), IndexOf(second));
    }
}
