namespace Velmora.Engine.Objects;

public sealed partial class SceneObject
{
    /// <summary>The first object of exactly this name, depth first, beginning with the object itself.</summary>
    public SceneObject? Find(string name, bool includeInactive = true)
    {
        if (IsDestroyed || !(includeInactive || IsActiveInTree))
            return null;

        if (Name == name)
            return this;

        foreach (SceneObject child in children)
        {
            if (child.Find(name, includeInactive) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>The object at a path of names below this one, such as "Frame/Title text". A name may itself hold a "/".</summary>
    public SceneObject? FindPath(string path) => FindPath(path.AsSpan());

    private SceneObject? FindPath(ReadOnlySpan<char> path)
    {
        foreach (SceneObject child in children)
        {
            if (child.IsDestroyed || !path.StartsWith(child.Name, StringComparison.Ordinal))
                continue;

            ReadOnlySpan<char> rest = path[child.Name.Length..];
            if (rest.Length == 0)
                return child;

            if (rest[0] == '/' && child.FindPath(rest[1..]) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>The first component of a type, derived types and interfaces included.</summary>
    public T? GetComponent<T>()
        where T : class
    {
        foreach (Component component in components)
        {
            if (component is T match && !component.IsDestroyed)
                return match;
        }

        return null;
    }

    public IEnumerable<T> GetComponents<T>()
        where T : class => components.Where(component => !component.IsDestroyed).OfType<T>();

    /// <summary>The first component of a type on the object itself or the nearest ancestor that has one.</summary>
    public T? GetComponentInParents<T>()
        where T : class
    {
        for (SceneObject? node = this; node is not null; node = node.Parent)
        {
            if (node.GetComponent<T>() is { } match)
                return match;
        }

        return null;
    }

    /// <summary>The first component of a type on the object or below it, in tree order.</summary>
    public T? GetComponentBelow<T>(bool includeInactive = false)
        where T : class => GetComponentsBelow<T>(includeInactive).FirstOrDefault();

    /// <summary>All components of a type on the object and below it, in tree order.</summary>
    public IEnumerable<T> GetComponentsBelow<T>(bool includeInactive = false)
        where T : class
    {
        if (IsDestroyed || !(includeInactive || IsActiveInTree))
            yield break;

        foreach (Component component in components.ToArray())
        {
            if (component is T match && !component.IsDestroyed)
                yield return match;
        }

        foreach (SceneObject child in children.ToArray())
        {
            foreach (T match in child.GetComponentsBelow<T>(includeInactive))
                yield return match;
        }
    }
}
