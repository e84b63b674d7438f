using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Xml.Linq;
using Velmora.Engine.Content;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Templates.Plans;

/// <summary>Reads what a template writes for a member, by the type of the member.</summary>
internal sealed class ValueReader(ReferenceReader references)
{
    private static readonly MethodInfo ParseMethod =
        typeof(ValueReader).GetMethod(nameof(Parse), BindingFlags.Static | BindingFlags.NonPublic)!;

    /// <summary>Reads an attribute's text.</summary>
    public ValuePlan Read(Type type, string text, Place place)
    {
        if (Nullable.GetUnderlyingType(type) is { } underlying)
            return Read(underlying, text, place);

        if (ReadConstant(type, text, place.Source) is { } constant)
            return _ => constant;

        if (GetItemType(type) is { } itemType)
        {
            string[] items = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            return MakeList(type, itemType, [.. items.Select(item => Read(itemType, item, place))]);
        }

        if (ReferenceReader.IsReference(type))
            return references.Read(type, text, place);

        if (type == typeof(Material))
            return ReadMaterial(text, place.Source);

        string path = text.TrimStart('/');
        return Resources.Exists(type, path)
            ? _ => Resources.Load(type, path)
            : throw new TemplateException(place.Source, $"There is no {ResourceKind.Of(type).Name} '{path}'.");
    }

    /// <summary>Reads an element: the items of a list, or the members of a record.</summary>
    public ValuePlan Read(Type type, XElement element, Place place)
    {
        if (GetItemType(type) is { } itemType)
            return MakeList(type, itemType, [.. element.Elements().Select(item => Read(itemType, item, place))]);

        if (element.Attribute("value") is { } value)
            return Read(type, value.Value, place with { Source = value });

        TypeMembers members = TypeMembers.Of(type);
        List<Setting> settings = [];
        foreach (XAttribute attribute in element.Attributes())
        {
            Member member = Find(attribute, attribute.Name.LocalName);
            settings.Add(new Setting(member, Read(member.Type, attribute.Value, place with { Source = attribute }), attribute));
        }

        foreach (XElement child in element.Elements())
        {
            Member member = Find(child, child.Name.LocalName);
            settings.Add(new Setting(member, Read(member.Type, child, place with { Source = child }), child));
        }

        return copy =>
        {
            object record = Activator.CreateInstance(type, nonPublic: true)!;
            foreach (Setting setting in settings)
                setting.Member.Set(record, setting.Value(copy));

            return record;
        };

        Member Find(XObject source, string name) => members.Find(name)
            ?? throw new TemplateException(source, $"{type.Name} has no '{name}'.{Suggestion.For(name, members.All.Select(member => member.Name))}");
    }

    /// <summary>The type of a list's items, or none when the type is no list.</summary>
    public static Type? GetItemType(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();

        return type.IsGenericType && type.GetGenericArguments() is [Type item] && type.IsAssignableFrom(typeof(List<>).MakeGenericType(item))
            ? item
            : null;
    }

    /// <summary>Every copy gets a material of its own, since code may change its values.</summary>
    private static ValuePlan ReadMaterial(string shader, XObject source) =>
        File.Exists(Path.Combine(Resources.Folder, "Shaders", shader + ".frag"))
            ? _ => new Material(shader)
            : throw new TemplateException(source, $"There is no shader '{shader}'.");

    private static ValuePlan MakeList(Type type, Type itemType, ValuePlan[] items) => copy =>
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(itemType, items.Length);
            for (int i = 0; i < items.Length; i++)
                array.SetValue(items[i](copy), i);

            return array;
        }

        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType))!;
        foreach (ValuePlan item in items)
            list.Add(item(copy));

        return list;
    };

    /// <summary>A value that all copies share, or none when the type has no such values.</summary>
    private static object? ReadConstant(Type type, string text, XObject source)
    {
        if (type == typeof(string))
            return text.Replace("\\n", "\n", StringComparison.Ordinal);

        if (type == typeof(bool))
            return bool.TryParse(text, out bool flag) ? flag : throw new TemplateException(source, $"'{text}' should be true or false.");

        if (type == typeof(Color))
            return Styles.ReadColor(text, source);

        if (type == typeof(Vector3) && Numbers.TryRead(text, out float[] flat) && flat.Length == 2)
            return new Vector3(flat[0], flat[1], 0);

        if (type.IsValueType && FindNumberConstructors(type) is { Length: > 0 } constructors)
        {
            float[] numbers = Numbers.Read(text, source, [.. constructors.Select(constructor => constructor.GetParameters().Length)]);
            return constructors.First(constructor => constructor.GetParameters().Length == numbers.Length)
                .Invoke([.. numbers.Cast<object>()]);
        }

        if (type.IsEnum)
        {
            return Enum.TryParse(type, text, ignoreCase: true, out object? member)
                ? member
                : throw new TemplateException(source, $"'{text}' is no {type.Name}.{Suggestion.For(text, Enum.GetNames(type))}");
        }

        // Numbers, dates, and every small type of our own that can read itself.
        if (!type.GetInterfaces().Any(candidate => candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(IParsable<>)))
            return null;

        return ParseMethod.MakeGenericMethod(type).Invoke(null, [text])
            ?? throw new TemplateException(source, $"'{text}' is no {type.Name}.");
    }

    /// <summary>Vectors, rectangles, paddings and their like are made of nothing but numbers.</summary>
    private static ConstructorInfo[] FindNumberConstructors(Type type) =>
    [
        .. type.GetConstructors()
            .Where(constructor => constructor.GetParameters() is { Length: > 0 } parameters
                && parameters.All(parameter => parameter.ParameterType == typeof(float)))
            .OrderBy(constructor => constructor.GetParameters().Length),
    ];

    private static object? Parse<T>(string text)
        where T : IParsable<T> => T.TryParse(text, null, out T? value) ? value : null;
}
