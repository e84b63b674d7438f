using System.Xml.Linq;
using Velmora.Engine.UI;

namespace Velmora.Engine.Templates.Plans;

/// <summary>Turns the elements of a template, and of the templates that it uses, into one plan.</summary>
internal sealed class TemplateReader
{
    /// <summary>Templates here are elements of their own: <c>MainButton.xml</c> is used as "MainButton".</summary>
    private const string WidgetFolder = "Prefabs/Widgets/";

    private static readonly string[] ObjectAttributes = ["name", "active", "layer", .. PlacePlan.Names];
    private static readonly string[] ElementNames = ["Object", "Use", "Part"];

    private readonly ReferenceReader references = new();
    private readonly ValueReader values;
    private readonly BindingReader bindings;

    private TemplateReader()
    {
        values = new ValueReader(references);
        bindings = new BindingReader(references, values);
    }

    public static TemplatePlan Read(XElement source, string path)
    {
        var reader = new TemplateReader();
        return reader.Finish([reader.ReadRoot(source, new TemplateScope(path, outer: null), parent: null)]);
    }

    /// <summary>Reads the roots of a scene. They can refer to each other, as if they hung from one nameless object.</summary>
    public static TemplatePlan ReadScene(XElement source, string name)
    {
        var reader = new TemplateReader();
        var scope = new TemplateScope(name, outer: null);
        var scene = new ObjectPlan(source, scope, parent: null) { Name = "" };
        foreach (XElement element in source.Elements())
            scene.Children.Add(reader.ReadObject(element, scope, scene));

        return reader.Finish(scene.Children);
    }

    private TemplatePlan Finish(IReadOnlyList<ObjectPlan> roots)
    {
        var plan = new TemplatePlan(roots);
        references.LookUpAll();
        return plan;
    }

    /// <summary>The first element of a file is always an object; without a name of its own it is called like the file.</summary>
    private ObjectPlan ReadRoot(XElement element, TemplateScope scope, ObjectPlan? parent)
    {
        ObjectPlan root = ReadObject(element, scope, parent);
        if (element.Attribute("name") is null)
            root.Name = Path.GetFileName(scope.Path);

        return root;
    }

    private ObjectPlan ReadObject(XElement element, TemplateScope scope, ObjectPlan? parent)
    {
        string name = element.Name.LocalName;
        if (name == "Use")
        {
            XAttribute template = element.Attribute("template") ?? throw new TemplateException(element, "This needs a template to use.");
            return ReadUse(template.Value, element, scope, parent);
        }

        var node = new ObjectPlan(element, scope, parent);
        if (name != "Object")
        {
            if (FindType(element) is not { } type)
                return IsWidget(name) ? ReadUse(WidgetFolder + name, element, scope, parent) : throw Unknown(element, parent);

            node.Components.Add(new ComponentPlan(type));
        }

        Fill(node, element, scope);
        return node;
    }

    /// <summary>Reads another template in place of the element, and lets the element change and extend it.</summary>
    private ObjectPlan ReadUse(string path, XElement element, TemplateScope scope, ObjectPlan? parent)
    {
        if (scope.IsWithin(path))
            throw new TemplateException(element, $"The template '{path}' would contain itself.");

        Template template = Resources.Load<Template>(path) ?? throw new TemplateException(element, $"There is no template '{path}'.");
        ObjectPlan root = ReadRoot(template.Source, new TemplateScope(path, scope), parent);
        Fill(root, element, scope);
        return root;
    }

    /// <summary>Reads what stands inside an element, then its attributes, which may belong to any component of the object.</summary>
    private void Fill(ObjectPlan node, XElement element, TemplateScope scope)
    {
        foreach (XElement child in element.Elements())
            ReadChild(child, node, scope);

        string? marker = element.Name.LocalName switch
        {
            "Use" => "template",
            "Part" => "name",
            _ => null,
        };

        foreach (XAttribute attribute in Styles.GetAttributes(element).Where(attribute => attribute.Name.LocalName != marker))
            Set(node, attribute, scope);
    }

    private void ReadChild(XElement element, ObjectPlan parent, TemplateScope scope)
    {
        if (element.Name == "Part")
        {
            XAttribute name = element.Attribute("name") ?? throw new TemplateException(element, "This needs the name of an object.");
            Fill(ReferenceReader.FindBelow(name.Value, new Place(parent, scope, name)), element, scope);
        }
        else if (IsObject(element))
        {
            parent.Children.Add(ReadObject(element, scope, parent));
        }
        else if (FindType(element) is { } type)
        {
            parent.Components.Add(ReadComponent(element, type, parent, scope));
        }
        else if (FindMember(parent, element.Name.LocalName) is var (component, member))
        {
            SetMember(component, member, element, parent, scope);
        }
        else
        {
            throw Unknown(element, parent);
        }
    }

    private static bool IsObject(XElement element) =>
        element.Name.LocalName is "Object" or "Use"
        || (FindType(element) is null ? IsWidget(element.Name.LocalName) : element.Attribute("name") is not null);

    /// <summary>An element without a name is one more component of the object around it.</summary>
    private ComponentPlan ReadComponent(XElement element, Type type, ObjectPlan owner, TemplateScope scope)
    {
        if (type.IsAssignableTo(typeof(Graphic)) && owner.Components.Find(other => other.Type.IsAssignableTo(typeof(Graphic))) is { } shown)
        {
            throw new TemplateException(
                element, $"This object already has its {shown.Type.Name}. Give this {type.Name} a name to make it an object of its own.");
        }

        var component = new ComponentPlan(type);
        foreach (XAttribute attribute in Styles.GetAttributes(element))
        {
            string name = attribute.Name.LocalName;
            Member member = component.Members.Find(name) ?? throw (ObjectAttributes.Contains(name)
                ? new TemplateException(attribute, $"Only an object has '{name}'. Give this {type.Name} a name to make it an object of its own.")
                : NoSuchMember(attribute, name, [component]));
            SetMember(component, member, attribute, owner, scope);
        }

        foreach (XElement child in element.Elements())
        {
            string name = child.Name.LocalName;
            Member member = component.Members.Find(name) ?? throw NoSuchMember(child, name, [component]);
            SetMember(component, member, child, owner, scope);
        }

        return component;
    }

    /// <summary>Sets "color" on the object itself, and "Title.color" on the object "Title" below it.</summary>
    private void Set(ObjectPlan node, XAttribute attribute, TemplateScope scope)
    {
        string name = attribute.Name.LocalName;
        if (name.LastIndexOf('.') is > 0 and int dot)
        {
            node = ReferenceReader.FindBelow(name[..dot], new Place(node, scope, attribute));
            name = name[(dot + 1)..];
        }

        if (name == "name")
            node.Name = attribute.Value;
        else if (name == "active")
            node.IsActive = (bool)ReadNow(typeof(bool));
        else if (name == "layer")
            node.Layer = (int)ReadNow(typeof(int));
        else if (PlacePlan.Names.Contains(name))
            node.Place.Set(attribute);
        else if (FindMember(node, name) is var (component, member))
            SetMember(component, member, attribute, node, scope);
        else
            throw NoSuchMember(attribute, name, node.Components);

        object ReadNow(Type type) => values.Read(type, attribute.Value, new Place(node, scope, attribute))(null!)!;
    }

    private void SetMember(ComponentPlan component, Member member, XObject source, ObjectPlan owner, TemplateScope scope)
    {
        var place = new Place(owner, scope, source);
        ValuePlan value = source switch
        {
            XAttribute binding when member.IsEvent => bindings.Read(member, component, binding.Value, place),
            XAttribute attribute => values.Read(member.Type, attribute.Value, place),
            _ => values.Read(member.Type, (XElement)source, place),
        };
        component.Set(new Setting(member, value, source));
    }

    private static (ComponentPlan Component, Member Member)? FindMember(ObjectPlan node, string name)
    {
        foreach (ComponentPlan component in node.Components)
        {
            if (component.Members.Find(name) is { } member)
                return (component, member);
        }

        return null;
    }

    private static Type? FindType(XElement element)
    {
        IReadOnlyList<Type> types = ComponentTypes.Find(element.Name.LocalName);
        return types.Count < 2
            ? types.FirstOrDefault()
            : throw new TemplateException(element, $"Several components have this name. Write one of {string.Join(", ", types)}.");
    }

    private static bool IsWidget(string name) => Resources.Exists(typeof(Template), WidgetFolder + name);

    private static TemplateException NoSuchMember(XObject source, string name, IReadOnlyList<ComponentPlan> components)
    {
        IEnumerable<string> names = components.SelectMany(component => component.Members.All).Select(member => member.Name);
        string owner = components.Count > 0 ? string.Join(" or ", components.Select(component => component.Type.Name)) : "object";
        return new TemplateException(source, $"No {owner} has '{name}'.{Suggestion.For(name, names.Concat(ObjectAttributes))}");
    }

    private static TemplateException Unknown(XElement element, ObjectPlan? parent)
    {
        string folder = Path.Combine(Resources.Folder, WidgetFolder);
        IEnumerable<string?> widgets = Directory.Exists(folder) ? Directory.GetFiles(folder).Select(Path.GetFileNameWithoutExtension) : [];
        IEnumerable<string> members = parent?.Components.SelectMany(component => component.Members.All).Select(member => member.Name) ?? [];
        string[] names = [.. ElementNames, .. ComponentTypes.Names, .. widgets.OfType<string>(), .. members];
        return new TemplateException(element, $"There is no component '{element.Name}'.{Suggestion.For(element.Name.LocalName, names)}");
    }
}
