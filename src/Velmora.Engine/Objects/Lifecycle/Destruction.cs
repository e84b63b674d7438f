namespace Velmora.Engine.Objects.Lifecycle;

/// <summary>
/// Takes objects and components away. They read as none from the call on; their last calls come at the end of
/// the frame, before it is drawn, so that anything may be destroyed from inside its own handlers.
/// </summary>
internal static class Destruction
{
    private static readonly List<EngineObject> Leaving = [];
    private static readonly List<(double Due, EngineObject Target)> Later = [];

    public static void Ask(EngineObject target, float delay)
    {
        if (target.IsDestroyed)
            return;

        if (delay > 0)
        {
            Later.Add((Clock.Time + delay, target));
            return;
        }

        Leaving.Add(target);
        List<Component> busy = [];
        if (target is SceneObject node)
            Mark(node, busy);
        else
            Mark((Component)target, busy);

        // Only now that all of it is gone: what a task does at its end must not find the rest alive.
        foreach (Component component in busy)
            component.StopAllTasks();
    }

    public static void CarryOut()
    {
        foreach ((double due, EngineObject target) in Later.ToArray())
        {
            if (due <= Clock.Time)
                Ask(target, 0);
        }

        Later.RemoveAll(entry => entry.Target.IsDestroyed);

        // The last calls may destroy more, which then leaves in the same frame.
        for (int i = 0; i < Leaving.Count; i++)
        {
            if (Leaving[i] is SceneObject node)
                Remove(node);
            else
                ((Component)Leaving[i]).End();
        }

        Leaving.Clear();
    }

    public static void Reset()
    {
        Leaving.Clear();
        Later.Clear();
    }

    private static void Mark(SceneObject node, List<Component> busy)
    {
        node.IsDestroyed = true;
        foreach (Component component in node.Components)
            Mark(component, busy);

        foreach (SceneObject child in node.ChildList)
            Mark(child, busy);
    }

    private static void Mark(Component component, List<Component> busy)
    {
        component.IsDestroyed = true;
        if (component.HasTasks)
            busy.Add(component);
    }

    private static void Remove(SceneObject node)
    {
        End(node);
        node.Leave();
    }

    private static void End(SceneObject node)
    {
        node.IsActiveInTree = false;
        foreach (Component component in node.Components.ToArray())
            component.End();

        foreach (SceneObject child in node.Children.ToArray())
            End(child);
    }
}
