using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Layout;

/// <summary>The layouts that wait to be computed; whoever reads a place or size has them settled first.</summary>
internal static class LayoutQueue
{
    private static readonly HashSet<LayoutTransform> Roots = [];
    private static bool isSettling;

    static LayoutQueue() => GameLoop.Resetting += Reset;

    /// <summary>Asks for everything to be laid out anew that the size or content of this rectangle has a say in.</summary>
    public static void Add(LayoutTransform changed)
    {
        // What a layout changes itself lies below it and has its turn in the same round.
        if (isSettling)
            return;

        LayoutTransform? root = changed.Group is null && changed.Fitter is null ? null : changed;
        for (var parent = changed.Parent as LayoutTransform; parent?.Group is not null; parent = parent.Parent as LayoutTransform)
            root = parent;

        if (root is not null)
            Roots.Add(root);
    }

    /// <summary>Asks for it because a component likes another size than before.</summary>
    public static void Add(Component changed)
    {
        if (changed.IsActiveAndEnabled)
            Add(changed.Layout);
    }

    public static void Settle()
    {
        if (Roots.Count == 0 || isSettling)
            return;

        isSettling = true;
        try
        {
            while (Roots.Count > 0)
                Arrange(Roots.First());
        }
        finally
        {
            isSettling = false;
        }
    }

    /// <summary>All widths come first, from the outside in: how high a text is depends on how wide it may be.</summary>
    private static void Arrange(LayoutTransform root)
    {
        Safely.Call(root, static root =>
        {
            ArrangeBelow(root, 0);
            ArrangeBelow(root, 1);
        });
        Roots.Remove(root);
    }

    private static void ArrangeBelow(LayoutTransform node, int axis)
    {
        node.Fitter?.Fit(axis);
        node.Group?.Arrange(axis);
        foreach (SceneObject child in node.SceneObject.ChildList)
        {
            if (child is { IsActive: true, Transform: LayoutTransform layout })
                ArrangeBelow(layout, axis);
        }

        if (axis == 1)
            Roots.Remove(node);
    }

    private static void Reset()
    {
        Roots.Clear();
        isSettling = false;
    }
}
