using Velmora.Engine.Objects.Lifecycle;

namespace Velmora.Engine.Objects;

/// <summary>A set of root objects that are loaded and unloaded together.</summary>
public sealed class Scene
{
    internal Scene(string name) => Name = name;

    public string Name { get; }

    public IReadOnlyList<SceneObject> Roots => RootList;

    /// <summary>False once the scene was unloaded.</summary>
    public bool IsValid { get; internal set; } = true;

    internal List<SceneObject> RootList { get; } = [];

    /// <summary>Puts an object that stands outside every scene into this one, and wakes it.</summary>
    public void Add(SceneObject root) => Add([root]);

    /// <summary>Puts several objects in and wakes them only when all are there.</summary>
    public void Add(IReadOnlyList<SceneObject> roots)
    {
        foreach (SceneObject root in roots)
            root.JoinScene(this);

        Activation.Refresh(roots);
    }

    public override string ToString() => Name;
}
