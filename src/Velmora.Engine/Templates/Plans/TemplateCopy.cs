using Velmora.Engine.Objects;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine.Templates.Plans;

/// <summary>One copy of a template while it is built: first all objects and components, then what is set on them.</summary>
internal sealed class TemplateCopy
{
    private TemplateCopy(TemplatePlan plan)
    {
        Objects = new SceneObject[plan.Objects.Count];
        Components = new Component[plan.Components.Count];
    }

    public SceneObject[] Objects { get; }

    public Component[] Components { get; }

    /// <summary>Builds the roots outside of every scene, so that nothing wakes before all of it is there.</summary>
    public static SceneObject[] Build(TemplatePlan plan)
    {
        var copy = new TemplateCopy(plan);
        SceneObject[] roots = [.. plan.Roots.Select(root => copy.Create(root, layer: 0))];
        copy.SetMembers(plan, areEvents: false);

        // Bound last: what the template itself sets is no event.
        copy.SetMembers(plan, areEvents: true);
        return roots;
    }

    private SceneObject Create(ObjectPlan plan, int layer)
    {
        var node = SceneObject.CreateDetached(plan.Name, plan.IsLayout);
        Objects[plan.Index] = node;
        node.Layer = plan.Layer ?? layer;
        node.IsActive = plan.IsActive;
        plan.Place.Apply(node.Transform);

        foreach (ComponentPlan component in plan.Components)
        {
            var made = (Component)Activator.CreateInstance(component.Type, nonPublic: true)!;
            made.Plan = component;
            Components[component.Index] = made;
            node.AddComponent(made);
        }

        foreach (ObjectPlan child in plan.Children)
            Create(child, node.Layer).SetParent(node, keepWorld: false);

        return node;
    }

    private void SetMembers(TemplatePlan plan, bool areEvents)
    {
        foreach (ComponentPlan component in plan.Components)
        {
            foreach (Setting setting in component.Settings)
            {
                if (setting.Member.IsEvent == areEvents)
                    Set(Components[component.Index], setting);
            }
        }
    }

    private void Set(Component component, Setting setting)
    {
        try
        {
            object? value = setting.Value(this);
            if (setting.Member.IsEvent)
                ((List<MethodCall>)value!).ForEach(((IBindable)setting.Member.Get(component)!).Bind);
            else
                setting.Member.Set(component, value);
        }
        catch (Exception exception) when (exception is not TemplateException)
        {
            throw new TemplateException(setting.Source, $"{component.GetType().Name}.{setting.Member} cannot take this: {exception.Message}", exception);
        }
    }
}
