using Velmora.Engine.Objects.Lifecycle;
using Velmora.Engine.Templates;

namespace Velmora.Engine.Objects;

/// <summary>A named node of a scene: it has a place, children, and components that make it do something.</summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<Component> components = [];
    private readonly List<SceneObject> children = [];
    private bool isActive = true;

    /// <summary>Makes an object below a parent, or as a root of the active scene.</summary>
    public SceneObject(string name, SceneObject? parent = null, bool isLayout = false)
        : this(name, isLayout)
    {
        if (parent is null)
            Scenes.Active.Add(this);
        else
            SetParent(parent, keepWorld: false);
    }

    private SceneObject(string name, bool isLayout)
    {
        Name = name;
        Transform = isLayout ? new LayoutTransform(this) : new Transform(this);
    }

    public string Name { get; set; }

    /// <summary>Where the object is; a <see cref="LayoutTransform"/> for the parts of an interface.</summary>
    public Transform Transform { get; }

    /// <summary>The drawing layer, 0 to 31, that cameras select by mask.</summary>
    public int Layer { get; set; }

    public SceneObject? Parent { get; private set; }

    /// <summary>The scene of the whole tree; none while it is being built or after it left.</summary>
    public Scene? Scene => Parent is null ? scene : Parent.Scene;

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own switch. It acts only while all its ancestors are on too.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive == value || IsDestroyed)
                return;

            isActive = value;
            Parent?.Transform.ChildrenChanged();
            Activation.Refresh(this);
        }
    }

    /// <summary>True while the object and all its ancestors are active in a scene.</summary>
    public bool IsActiveInTree { get; internal set; }

    /// <summary>An object outside every scene: it can be filled and joined before any of its components wakes.</summary>
    public static SceneObject CreateDetached(string name, bool isLayout = false) => new(name, isLayout);

    public T AddComponent<T>()
        where T : Component, new()
    {
        var component = new T();
        AddComponent(component);
        return component;
    }

    /// <summary>Adds a component that was made, and perhaps filled, before.</summary>
    public void AddComponent(Component component)
    {
        component.JoinObject(this);
        components.Add(component);

        if (IsActiveInTree)
            component.Wake();
    }

    /// <summary>
    /// Copies the object with all below it, under a parent or as a root of the active scene, and wakes the copy.
    /// References into the tree point into the copy. Listeners that code added stay behind.
    /// </summary>
    public SceneObject Clone(SceneObject? parent = null) => ObjectCopier.Copy(this, parent);

    public override string ToString() => Name;

    /// <summary>The children as the engine walks them every frame, without making an enumerator.</summary>
    internal List<SceneObject> ChildList => children;

    internal void Remove(Component component) => components.Remove(component);
}
