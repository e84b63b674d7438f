using System.Xml.Linq;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Templates.Plans;

/// <summary>Where in a template a name is written, which decides what it means.</summary>
internal readonly record struct Place(ObjectPlan Owner, TemplateScope Scope, XObject Source);

/// <summary>Finds the objects and components that a template names. They are looked up when all of it was read.</summary>
internal sealed class ReferenceReader
{
    private readonly Queue<Action> waiting = [];

    /// <summary>True for what can be referred to: objects, their places, and components by class or interface.</summary>
    public static bool IsReference(Type type) =>
        type == typeof(SceneObject) || type.IsAssignableTo(typeof(Transform)) || IsComponent(type);

    /// <summary>Looks something up once the whole template was read.</summary>
    public void Later(Action lookUp) => waiting.Enqueue(lookUp);

    public void LookUpAll()
    {
        while (waiting.TryDequeue(out Action? lookUp))
            lookUp();
    }

    /// <summary>Reads "Frame/Title" as something inside the template, and "/Prefabs/Header" as another template.</summary>
    public ValuePlan Read(Type type, string name, Place place)
    {
        if (name.StartsWith('/'))
            return ReadPrototype(type, name[1..], place);

        int index = -1;
        Later(() => index = FindIndex(type, name, place));
        if (type == typeof(SceneObject))
            return copy => copy.Objects[index];

        return IsComponent(type) ? copy => copy.Components[index] : copy => copy.Objects[index].Transform;
    }

    /// <summary>
    /// The object of a name or path that lies nearest: in the owner's own tree, then in that of its parent, and so on.
    /// </summary>
    public static ObjectPlan Find(string path, Place place)
    {
        if (path == ".")
            return place.Owner;

        ObjectPlan root = place.Owner;
        for (ObjectPlan? level = place.Owner; level is not null; level = level.Parent)
        {
            root = level;
            if (TryFindBelow(level, path, place) is { } found)
                return found;
        }

        throw NotFound(path, root, place);
    }

    /// <summary>The object of a name or path in the owner's own tree.</summary>
    public static ObjectPlan FindBelow(string path, Place place) =>
        TryFindBelow(place.Owner, path, place) ?? throw NotFound(path, place.Owner, place);

    private static bool IsComponent(Type type) => type.IsInterface || type.IsAssignableTo(typeof(Component));

    private static ObjectPlan? TryFindBelow(ObjectPlan level, string path, Place place)
    {
        string[] names = path.Split('/');
        ObjectPlan[] found =
        [
            .. level.SelfAndBelow()
                .Where(node => node.Name == names[0])
                .Select(node => Follow(node, names[1..]))
                .OfType<ObjectPlan>(),
        ];

        ObjectPlan[] own = [.. found.Where(node => node.Scope == place.Scope)];
        ObjectPlan[] nearest = own.Length > 0 ? own : found;
        return nearest.Length < 2
            ? nearest.FirstOrDefault()
            : throw new TemplateException(place.Source, $"Several objects are called '{path}'. Write a longer path, such as 'Parent/{path}'.");
    }

    private static ObjectPlan? Follow(ObjectPlan? node, string[] names)
    {
        foreach (string name in names)
            node = node?.Children.Find(child => child.Name == name);

        return node;
    }

    private static TemplateException NotFound(string path, ObjectPlan root, Place place)
    {
        string[] names = path.Split('/');
        return new TemplateException(
            place.Source,
            $"There is no object '{path}'.{Suggestion.For(names[^1], root.SelfAndBelow().Select(node => node.Name))}");
    }

    private static int FindIndex(Type type, string name, Place place)
    {
        ObjectPlan found = Find(name, place);
        if (!IsComponent(type))
            return found.Index;

        ComponentPlan? component = found.Components.Find(component => component.Type.IsAssignableTo(type));
        return component?.Index ?? throw new TemplateException(place.Source, $"The object '{name}' has no {type.Name}.");
    }

    /// <summary>The unused copy of another template that stands for it in members which hold an object or component.</summary>
    private static ValuePlan ReadPrototype(Type type, string path, Place place)
    {
        if (!Resources.Exists(typeof(Template), path))
            throw new TemplateException(place.Source, $"There is no template '{path}'.");

        return _ =>
        {
            SceneObject prototype = Resources.Load<Template>(path)!.Prototype;
            if (!IsComponent(type))
                return type == typeof(SceneObject) ? prototype : prototype.Transform;

            return prototype.Components.FirstOrDefault(component => component.GetType().IsAssignableTo(type))
                ?? throw new TemplateException(place.Source, $"The template '{path}' has no {type.Name} on its first object.");
        };
    }
}
