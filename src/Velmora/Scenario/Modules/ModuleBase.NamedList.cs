namespace Velmora.Scenario.Modules;

public abstract partial class ModuleBase<T>
{
    /// <summary>
    /// Makes the applied list hold the same names as the target, and tells the module what that means for the stage. Values that
    /// were there already are brought in step by <paramref name="update"/>, which may also take the entry out of both lists.
    /// </summary>
    protected static void SyncLists<V>(
        NamedList<V> target,
        NamedList<V> applied,
        Action<string, V> add,
        Action<string, V, V> update,
        Action<string> remove)
        where V : class
    {
        foreach (string gone in applied.GetNames().Except(target.GetNames()).ToArray())
        {
            remove(gone);
            applied.Remove(gone);
        }

        foreach ((string name, V wanted) in target.entries.ToArray())
        {
            if (applied.Get(name) is { } shown)
            {
                update(name, wanted, shown);
            }
            else
            {
                add(name, wanted);
                applied.Set(name, Clone(wanted)!);
            }
        }
    }

    /// <summary>Records by their names. Who stands in front of whom is the <see cref="StageOrder"/>'s to say.</summary>
    public sealed class NamedList<V>
        where V : class
    {
        public List<KeyValuePair<string, V>> entries = [];

        public IEnumerable<string> GetNames() => entries.Select(entry => entry.Key);

        public V? Get(string? name) => entries.Find(entry => entry.Key == name).Value;

        /// <summary>Replaces the record of this name, or adds a new one.</summary>
        public void Set(string name, V value)
        {
            int place = entries.FindIndex(entry => entry.Key == name);
            if (place < 0)
                entries.Add(new(name, value));
            else
                entries[place] = new(name, value);
        }

        public void Remove(string name) => entries.RemoveAll(entry => entry.Key == name);

        public void Clear() => entries.Clear();
    }
}
