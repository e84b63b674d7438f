namespace Velmora.Core;

/// <summary>
/// A manager of which at most one lives at a time. All code reaches it through <see cref="Instance"/> and keeps
/// no reference of its own, so that it always talks to the one that lives.
/// </summary>
public abstract class SingletonComponent<T> : Component
    where T : SingletonComponent<T>
{
    private static T? cached;

    static SingletonComponent() => GameLoop.Resetting += () => cached = null;

    /// <summary>The one live manager. Asking where no scene has one is an error; see <see cref="IsInstantiated"/>.</summary>
    public static T Instance =>
        FindInstance() ?? throw new InvalidOperationException($"No loaded scene has an active {typeof(T).Name}.");

    /// <summary>True when the manager that was last asked for still lives. It searches no scene, so it costs nothing.</summary>
    public static bool IsInstantiated => cached.Alive() is not null;

    /// <summary>The live manager, or none when no loaded scene has an active one.</summary>
    public static T? FindInstance() => cached = cached.Alive() ?? Scenes.Find<T>();

    /// <summary>
    /// The first thing that a manager does when it wakes. False when another one lives already: this one then leaves,
    /// without the object that carries it.
    /// </summary>
    protected bool ClaimInstance()
    {
        if (FindInstance() == this)
            return true;

        Destroy();
        return false;
    }
}
