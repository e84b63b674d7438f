using Velmora.Engine.Platform;
using Velmora.Engine.Tasks;
using Velmora.Engine.Templates;

namespace Velmora.Engine.Objects;

/// <summary>The loaded scenes.</summary>
public static class Scenes
{
    private static readonly List<Scene> LoadedScenes = [];
    private static readonly Queue<SceneLoad> Loads = [];
    private static Scene? active;

    public static IReadOnlyList<Scene> Loaded => LoadedScenes;

    /// <summary>The scene that new objects join.</summary>
    public static Scene Active
    {
        get => active ??= Create("");
        set => active = value.IsValid ? value : throw new InvalidOperationException($"Scene '{value}' was unloaded.");
    }

    /// <summary>An empty scene beside the others.</summary>
    public static Scene Create(string name)
    {
        var scene = new Scene(name);
        LoadedScenes.Add(scene);
        return scene;
    }

    /// <summary>Loads a scene in place of all others: after the components that wake now, before any starts.</summary>
    public static SceneLoad Load(string name) => Ask(name, replacesAll: true);

    /// <summary>Loads a scene beside the others; the answer says when it is there.</summary>
    public static SceneLoad LoadAdditive(string name) => Ask(name, replacesAll: false);

    /// <summary>True when the game has a scene of this name.</summary>
    public static bool Exists(string name) => SceneFiles.Exists(name);

    public static void Unload(Scene scene)
    {
        if (!scene.IsValid)
            return;

        scene.IsValid = false;
        LoadedScenes.Remove(scene);
        foreach (SceneObject root in scene.RootList.ToArray())
            root.Destroy();

        if (active == scene)
            active = LoadedScenes.Count > 0 ? LoadedScenes[^1] : null;
    }

    /// <summary>The first active component of a type over all scenes; it may be waking, or not have woken yet.</summary>
    public static T? Find<T>()
        where T : class => FindAll<T>().FirstOrDefault();

    /// <summary>All active components of a type over all scenes, in tree order.</summary>
    public static IEnumerable<T> FindAll<T>()
        where T : class => LoadedScenes.ToArray()
        .SelectMany(scene => scene.RootList.ToArray())
        .SelectMany(root => root.GetComponentsBelow<T>());

    /// <summary>The first active object of exactly this name over all scenes.</summary>
    public static SceneObject? FindObject(string name) => LoadedScenes
        .SelectMany(scene => scene.RootList)
        .Select(root => root.Find(name, includeInactive: false))
        .FirstOrDefault(found => found is not null);

    internal static void CarryOutLoads()
    {
        while (Loads.TryDequeue(out SceneLoad? load))
        {
            try
            {
                CarryOut(load);
            }
            catch (Exception exception)
            {
                load.Fail();
                Log.Exception(exception);
            }
        }
    }

    internal static void Reset()
    {
        LoadedScenes.Clear();
        Loads.Clear();
        active = null;
    }

    private static SceneLoad Ask(string name, bool replacesAll)
    {
        var load = new SceneLoad(name, replacesAll);
        Loads.Enqueue(load);
        return load;
    }

    private static void CarryOut(SceneLoad load)
    {
        // Built before the others leave: a scene that cannot be read leaves everything as it was.
        IReadOnlyList<SceneObject> roots = SceneFiles.Build(load.Name);
        if (load.ReplacesAll)
        {
            foreach (Scene old in LoadedScenes.ToArray())
                Unload(old);
        }

        Scene scene = Create(load.Name);
        active ??= scene;
        scene.Add(roots);
        load.Finish(scene);
    }
}

/// <summary>A scene on its way; a task can wait for it.</summary>
public sealed class SceneLoad : IAsyncOperation
{
    internal SceneLoad(string name, bool replacesAll)
    {
        Name = name;
        ReplacesAll = replacesAll;
    }

    public string Name { get; }

    public bool IsDone { get; private set; }

    /// <summary>The scene, once it is there; none when it could not be read.</summary>
    public Scene? Scene { get; private set; }

    internal bool ReplacesAll { get; }

    internal void Finish(Scene scene)
    {
        Scene = scene;
        IsDone = true;
    }

    internal void Fail() => IsDone = true;
}
