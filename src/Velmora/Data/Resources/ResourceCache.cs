namespace Velmora.Data.Resources;

/// <summary>
/// Loads resources by name and keeps those that were used last. One that is no longer kept but still in use somewhere
/// is found again without loading it.
/// </summary>
public abstract class ResourceCache<T>
    where T : class
{
    private static readonly List<WeakReference<ResourceCache<T>>> Caches = [];

    // Least recently used first. A name that could not be loaded is kept too, so that it is not tried again and again.
    private readonly OrderedDictionary<string, T?> kept = [];
    private readonly Dictionary<string, WeakReference<T>> handedOut = [];

    static ResourceCache() => GameLoop.Resetting += Caches.Clear;

    protected ResourceCache()
    {
        Caches.RemoveAll(cache => !cache.TryGetTarget(out _));
        Caches.Add(new WeakReference<ResourceCache<T>>(this));
    }

    protected IReadOnlyCollection<T?> Kept => kept.Values;

    /// <summary>What <see cref="SetMaxCount"/> said last.</summary>
    protected int MaxCount { get; private set; }

    /// <summary>Forgets what all caches of this kind keep, so that everything out of use can leave the memory.</summary>
    public static void ClearAll() => ForAll(cache => cache.Clear());

    /// <summary>Loads a resource anew wherever it is in use.</summary>
    public static void ReloadAll(string name) => ForAll(cache => cache.Reload(name));

    /// <summary>The resource of this name; none when it is missing or damaged.</summary>
    /// <param name="name">What the story calls it.</param>
    /// <param name="place">Where the story names it, as "stage.xml:11", for its author.</param>
    public T? Load(string? name, string place = "")
    {
        if (string.IsNullOrEmpty(name))
            return null;

        if (!kept.Remove(name, out T? resource))
        {
            Trim();
            resource = FindInUse(name) ?? LoadAnew(name, place);
        }

        kept.Add(name, resource);
        return resource;
    }

    /// <summary>Limits the number of resources that are kept; below 1 there is no limit.</summary>
    public void SetMaxCount(int count)
    {
        MaxCount = count;
        Trim();
    }

    /// <summary>Forgets what is kept; what is in use elsewhere can still be found.</summary>
    public void Clear() => kept.Clear();

    /// <summary>Forgets one resource, and on demand also where it is still in use, so that it is loaded anew.</summary>
    public void Remove(string name, bool forgetInUse)
    {
        kept.Remove(name);

        if (forgetInUse)
            handedOut.Remove(name);
    }

    /// <summary>Loads a resource that is in use anew, for whoever asks for it next. One that cannot be read now stays as it is.</summary>
    public void Reload(string name)
    {
        if (FindInUse(name) is not null && LoadAnew(name) is { } resource && kept.ContainsKey(name))
            kept[name] = resource;
    }

    /// <summary>True when the least recently used resource must go before another one comes.</summary>
    protected virtual bool IsFull() => MaxCount > 0 && Kept.Count >= MaxCount;

    /// <summary>Loads a resource; none when there is none of this name. An error counts as none and is logged.</summary>
    protected abstract T? TryLoad(string name);

    /// <summary>Why there is no resource of a name, as the end of a sentence.</summary>
    protected virtual string ExplainFailure(string name) => "is missing or of an unknown kind.";

    /// <summary>Drops the least recently used resources while there are too many; to be called when a limit changes.</summary>
    protected void Trim()
    {
        while (kept.Count > 0 && IsFull())
            kept.RemoveAt(0);
    }

    private static void ForAll(Action<ResourceCache<T>> action)
    {
        foreach (WeakReference<ResourceCache<T>> entry in Caches)
        {
            if (entry.TryGetTarget(out ResourceCache<T>? cache))
                action(cache);
        }
    }

    private T? FindInUse(string name)
    {
        foreach ((string other, WeakReference<T> reference) in handedOut)
        {
            if (!reference.TryGetTarget(out T? resource) || resource.Alive() is null)
                handedOut.Remove(other);
        }

        return handedOut.GetValueOrDefault(name) is { } found && found.TryGetTarget(out T? inUse) ? inUse : null;
    }

    private T? LoadAnew(string name, string place = "")
    {
        string subject = place.Length > 0 ? $"{place}: \"{name}\"" : $"\"{name}\"";
        try
        {
            if (TryLoad(name) is { } resource)
            {
                handedOut[name] = new WeakReference<T>(resource);
                return resource;
            }

            Log.Mistake($"{subject} {ExplainFailure(name)}");
        }
        catch (FormatException mistake)
        {
            // Who reads a text knows the line.
            Log.Mistake(mistake.Message);
            ResourceProvider.Distrust(name);
        }
        catch (Exception error)
        {
            Log.Error($"{subject} is damaged: {error.Message}");
            ResourceProvider.Distrust(name);
        }

        return null;
    }
}
