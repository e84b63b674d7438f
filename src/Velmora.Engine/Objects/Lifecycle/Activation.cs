namespace Velmora.Engine.Objects.Lifecycle;

/// <summary>
/// Switches whole trees on and off. All objects of a tree count as active before the first component wakes,
/// so that a waking component finds every other one.
/// </summary>
internal static class Activation
{
    public static void Refresh(SceneObject root) => Refresh([root]);

    public static void Refresh(IReadOnlyList<SceneObject> roots)
    {
        List<SceneObject> changed = [];
        foreach (SceneObject root in roots)
            Mark(root, IsParentActive(root), changed);

        foreach (SceneObject node in changed)
            Tell(node);
    }

    private static bool IsParentActive(SceneObject node) => node.Parent?.IsActiveInTree ?? node.Scene is not null;

    private static void Mark(SceneObject node, bool isParentActive, List<SceneObject> changed)
    {
        bool isActive = isParentActive && node.IsActive && !node.IsDestroyed;
        if (node.IsActiveInTree == isActive)
            return;

        node.IsActiveInTree = isActive;
        changed.Add(node);
        foreach (SceneObject child in node.Children)
            Mark(child, isActive, changed);
    }

    /// <summary>A component told earlier may have switched the node again: each looks at how things stand now.</summary>
    private static void Tell(SceneObject node)
    {
        foreach (Component component in node.Components.ToArray())
        {
            if (node.IsActiveInTree)
                component.Wake();
            else
                component.StopAllTasks();

            component.Refresh();
        }
    }
}
