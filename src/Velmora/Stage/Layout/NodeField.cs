using System.Globalization;
using System.Reflection;

namespace Velmora.Stage.Layout;

/// <summary>An attribute that the elements of a node type can have: the type's public field of the same name.</summary>
internal sealed record NodeField(string Name, Type Type, Func<CanvasData.Node, object?> Read, Action<CanvasData.Node, object?> Write)
{
    private static readonly Dictionary<Type, OrderedDictionary<string, NodeField>> Known = [];

    /// <summary>The fields of a node's type: first its own, then those that all nodes have.</summary>
    public static IEnumerable<NodeField> Of(CanvasData.Node node) => FieldsOf(node.GetType()).Values;

    public static NodeField? Find(CanvasData.Node node, string name) => FieldsOf(node.GetType()).GetValueOrDefault(name);

    /// <summary>Sets the field from a document's text; false when the text is nothing for it.</summary>
    public bool TryWrite(CanvasData.Node node, string text)
    {
        object? value = Type switch
        {
            _ when Type == typeof(string) => text,
            _ when Type == typeof(float) => TryNumber(text, out float number) ? number : null,
            _ when Type == typeof(int) => int.TryParse(text, out int number) ? number : null,
            _ => bool.TryParse(text, out bool isTrue) ? isTrue : null,
        };

        if (value is null)
            return false;

        Write(node, value);
        return true;
    }

    /// <summary>Reads a number. Its fraction stands behind a point, and a comma does not count.</summary>
    public static bool TryNumber(string? text, out float number) => float.TryParse(text, CultureInfo.InvariantCulture, out number);

    private static OrderedDictionary<string, NodeField> FieldsOf(Type type)
    {
        if (Known.TryGetValue(type, out OrderedDictionary<string, NodeField>? fields))
            return fields;

        fields = new(StringComparer.Ordinal);
        foreach (FieldInfo field in type.GetFields())
            fields.Add(field.Name, new NodeField(field.Name, field.FieldType, field.GetValue, field.SetValue));

        if (type == typeof(CanvasData.Anchor))
            fields.AddRange(CanvasData.Anchor.AspectFields.Select(field => KeyValuePair.Create(field.Name, field)));

        return Known[type] = fields;
    }
}
