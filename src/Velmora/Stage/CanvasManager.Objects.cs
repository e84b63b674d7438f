using Velmora.Stage.Layout;
using Velmora.Stage.Nodes;

namespace Velmora.Stage;

// Which objects are on stage, and in which order.
public sealed partial class CanvasManager
{
    /// <summary>How far one object lies in front of the next one.</summary>
    internal const float DepthStep = 1;

    /// <summary>The last one is in front.</summary>
    private static readonly List<StageObject> Objects = [];

    /// <summary>
    /// Puts an object in front of all others, built from the layout's node of an id. One that was built from the same node
    /// stays as it is, one from another node is replaced. False when the layout has no such node.
    /// </summary>
    public static bool AddObject(string name, string? nodeId)
    {
        if (name.Length == 0)
            return false;

        ApplyDeletion();
        if (FindObject(name) is { } existing)
        {
            if (existing.Type == nodeId)
                return true;

            RemoveObject(name);
        }

        return AddObject(name, Document?.GetNode(nodeId));
    }

    /// <summary>Puts an object in front of all others, whatever names they have; false without a node.</summary>
    public static bool AddObject(string name, CanvasData.Node? node)
    {
        if (node is null)
            return false;

        ApplyDeletion();
        Objects.Add(new StageObject(name, node, CameraRoot));
        UpdateDepths();
        return true;
    }

    /// <summary>
    /// Takes an object off the stage; whoever waits for its movement goes on at once. False when there is none of this name.
    /// </summary>
    public static bool RemoveObject(string name)
    {
        if (FindObject(name) is not { } found)
            return false;

        found.IsRemoved = true;
        found.Clear();
        return true;
    }

    /// <summary>Takes all objects off the stage.</summary>
    public static void ClearObjects()
    {
        StageObject[] cleared = [.. Objects];
        Objects.Clear();
        foreach (StageObject found in cleared)
            found.Clear();
    }

    /// <summary>Forgets the objects that were removed, all at once.</summary>
    public static void ApplyDeletion()
    {
        if (Objects.RemoveAll(found => found.IsRemoved) > 0)
            UpdateDepths();
    }

    /// <summary>Builds what has changed on all objects since the last time.</summary>
    public static void ApplyLoad()
    {
        foreach (StageObject found in Objects)
            found.ApplyLoad();
    }

    /// <summary>
    /// Brings the second object just in front of the first, unless it is in front of it already. When only one of them is there,
    /// the first goes behind all others, or the second in front of them.
    /// </summary>
    public static void Reorder(string? first, string? second)
    {
        if (Objects.Reorder(IndexOfObject(first), IndexOfObject(second)))
            UpdateDepths();
    }

    /// <summary>Puts objects into an order among themselves, the last one in front. All others keep their places.</summary>
    public static void Arrange(List<string> names)
    {
        var arranged = new Queue<StageObject>(Objects.Where(IsNamed).OrderBy(found => names.IndexOf(found.Name)));
        for (int i = 0; i < Objects.Count; i++)
        {
            if (IsNamed(Objects[i]))
                Objects[i] = arranged.Dequeue();
        }

        UpdateDepths();

        bool IsNamed(StageObject found) => names.Contains(found.Name);
    }

    /// <summary>Brings everything that moves to its end.</summary>
    public static void FinishAnimations()
    {
        foreach (StageObject found in Objects.ToArray())
            found.FinishAnimations();
    }

    /// <summary>It is asked for in every frame, so it takes no memory.</summary>
    private static StageObject? FindObject(string? name)
    {
        foreach (StageObject found in Objects)
        {
            if (found.Name == name && !found.IsRemoved)
                return found;
        }

        return null;
    }

    /// <summary>The place of an object in the order, also of one that was just removed; -1 when there is none.</summary>
    private static int IndexOfObject(string? name) => Objects.FindIndex(found => found.Name == name);

    /// <summary>Objects lie one step apart, and layers so far that the objects of two never mix.</summary>
    private static void UpdateDepths()
    {
        for (int i = 0; i < Layers.Count; i++)
            Layers[i].SetDepth(-DepthStep * Objects.Count * i);

        for (int i = 0; i < Objects.Count; i++)
            Objects[i].Location.Depth = -DepthStep * i;
    }
}
