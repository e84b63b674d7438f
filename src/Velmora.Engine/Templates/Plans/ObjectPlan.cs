using System.Xml.Linq;

namespace Velmora.Engine.Templates.Plans;

/// <summary>A scene object as a template describes it.</summary>
internal sealed class ObjectPlan(XElement source, TemplateScope scope, ObjectPlan? parent)
{
    /// <summary>The element that made the object, for messages.</summary>
    public XElement Source => source;

    /// <summary>The use of a template that the object belongs to.</summary>
    public TemplateScope Scope => scope;

    public ObjectPlan? Parent => parent;

    public string Name { get; set; } = source.Name.LocalName;

    public bool IsActive { get; set; } = true;

    /// <summary>The drawing layer; objects without one are on that of their parent.</summary>
    public int? Layer { get; set; }

    public PlacePlan Place { get; } = new();

    /// <summary>True when the object gets a <see cref="Objects.LayoutTransform"/>.</summary>
    public bool IsLayout { get; set; }

    public List<ComponentPlan> Components { get; } = [];

    public List<ObjectPlan> Children { get; } = [];

    /// <summary>The number of the object within the whole template.</summary>
    public int Index { get; set; }

    /// <summary>The object and all below it, depth first.</summary>
    public IEnumerable<ObjectPlan> SelfAndBelow()
    {
        yield return this;
        foreach (ObjectPlan child in Children)
        {
            foreach (ObjectPlan below in child.SelfAndBelow())
                yield return below;
        }
    }
}
