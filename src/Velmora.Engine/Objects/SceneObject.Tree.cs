using Velmora.Engine.Objects.Lifecycle;

namespace Velmora.Engine.Objects;

public sealed partial class SceneObject
{
    private Scene? scene;

    /// <summary>
    /// Hangs the object, with all below it, under another one, or makes it a root of the active scene.
    /// It keeps its place in the world, or else its local values.
    /// </summary>
    public void SetParent(SceneObject? parent, bool keepWorld = true, bool asFirst = false)
    {
        if (parent is not null && parent.IsSelfOrBelow(this))
            throw new InvalidOperationException($"'{Name}' cannot hang below itself.");

        if (parent is { IsDestroyed: true })
            throw new InvalidOperationException($"'{Name}' cannot hang below '{parent.Name}', which is destroyed.");

        WorldPlace place = keepWorld ? Transform.WorldPlace : default;
        Scene? target = parent is null ? Scene ?? Scenes.Active : null;
        Leave();

        Parent = parent;
        scene = target;
        List<SceneObject> siblings = parent?.children ?? target!.RootList;
        siblings.Insert(asFirst ? 0 : siblings.Count, this);

        Transform.ParentChanged();
        if (keepWorld)
            Transform.WorldPlace = place;

        parent?.Transform.ChildrenChanged();
        Activation.Refresh(this);
    }

    /// <summary>Destroys the object and all below it, now or after some seconds of game time.</summary>
    public void Destroy(float delay = 0) => Destruction.Ask(this, delay);

    /// <summary>Switches all children off, takes them out at once and destroys them.</summary>
    public void DestroyChildren()
    {
        foreach (SceneObject child in children.ToArray())
        {
            child.IsActive = false;
            child.Leave();
            child.Destroy();
        }
    }

    /// <summary>True for the object itself and for everything below it.</summary>
    public bool IsSelfOrBelow(SceneObject other)
    {
        for (SceneObject? node = this; node is not null; node = node.Parent)
        {
            if (node == other)
                return true;
        }

        return false;
    }

    internal void JoinScene(Scene target)
    {
        scene = target;
        target.RootList.Add(this);
    }

    /// <summary>Takes the object out of its parent or scene; its components are not told.</summary>
    internal void Leave()
    {
        SceneObject? parent = Parent;
        (parent?.children ?? scene?.RootList)?.Remove(this);
        Parent = null;
        scene = null;
        parent?.Transform.ChildrenChanged();
        Transform.ParentChanged();
    }
}
