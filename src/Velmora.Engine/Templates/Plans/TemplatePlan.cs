using Velmora.Engine.UI;

namespace Velmora.Engine.Templates.Plans;

/// <summary>All that a template says, looked up and checked once; every copy is made from it.</summary>
internal sealed class TemplatePlan
{
    public TemplatePlan(IReadOnlyList<ObjectPlan> roots)
    {
        Roots = roots;
        Objects = [.. roots.SelectMany(root => root.SelfAndBelow())];
        Components = [.. Objects.SelectMany(node => node.Components)];
        for (int i = 0; i < Objects.Count; i++)
            Objects[i].Index = i;

        for (int i = 0; i < Components.Count; i++)
            Components[i].Index = i;

        ChooseLayouts();
    }

    public IReadOnlyList<ObjectPlan> Roots { get; }

    public IReadOnlyList<ObjectPlan> Objects { get; }

    public IReadOnlyList<ComponentPlan> Components { get; }

    /// <summary>
    /// An object is a rectangle when its own words or components ask for it, when its parent is one, and when it
    /// holds one that is no canvas.
    /// </summary>
    private void ChooseLayouts()
    {
        foreach (ObjectPlan node in Objects.Reverse())
            node.IsLayout = node.Place.IsLayout || node.Components.Exists(IsInterface) || node.Children.Exists(IsLayoutWithin);

        foreach (ObjectPlan node in Objects)
            node.IsLayout |= node.Parent is { IsLayout: true };
    }

    private static bool IsLayoutWithin(ObjectPlan child) =>
        child.IsLayout && !child.Components.Exists(component => component.Type == typeof(Canvas));

    /// <summary>True for what the engine's interface brings along and for all that derives from it.</summary>
    private static bool IsInterface(ComponentPlan component)
    {
        for (Type? type = component.Type; type is not null; type = type.BaseType)
        {
            if (type.Namespace?.StartsWith(typeof(Canvas).Namespace!, StringComparison.Ordinal) == true)
                return true;
        }

        return false;
    }
}
