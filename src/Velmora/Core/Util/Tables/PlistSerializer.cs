using System.Globalization;
using System.Xml.Linq;
using Velmora.Core.Util.Files;

namespace Velmora.Core.Util.Tables;

/// <summary>
/// Reads and writes property lists: tables of texts, numbers, dates, truth values, lists and further tables. Their numbers and dates
/// are the same in every language.
/// </summary>
public static class PlistSerializer
{
    private const string Version = "1.0";

    /// <summary>Adds what a file holds to a table; false when it is missing or no property list.</summary>
    public static bool LoadFile(string path, ref Dictionary<string, object>? table) =>
        File.Exists(path) && LoadText(File.ReadAllText(path), ref table);

    public static bool LoadText(string text, ref Dictionary<string, object>? table) =>
        XmlFileSerializer.ReadElement(text) is { Name.LocalName: "plist" } root
        && root.Attribute("version")?.Value == Version
        && root.Elements().FirstOrDefault() is { } content
        && ParseDict(content, ref table);

    public static bool SaveFile(string path, Dictionary<string, object>? table)
    {
        if (table is null)
            return false;

        var root = new XElement("plist", new XAttribute("version", Version));
        WriteDict(root, table);
        var document = new XDocument(
            new XDeclaration("1.0", "UTF-8", null),
            new XDocumentType("plist", "-//Apple//DTD PLIST 1.0//EN", "http://www.apple.com/DTDs/PropertyList-1.0.dtd", null),
            root);
        using var file = new MemoryStream();
        document.Save(file);
        SafeFile.Write(path, file.ToArray());
        return true;
    }

    /// <summary>Adds the entries of an element to a table; false as soon as one is out of place.</summary>
    public static bool ParseDict(XElement element, ref Dictionary<string, object>? table)
    {
        if (element.Name != "dict")
            return false;

        table ??= [];
        foreach (XElement[] pair in element.Elements().Chunk(2).Where(pair => pair.Length == 2))
        {
            if (pair[0].Name != "key" || pair[0].Value.Length == 0 || ParseValue(pair[1]) is not { } value)
                return false;

            MergeInto(table, pair[0].Value, value);
        }

        return true;
    }

    /// <summary>Adds the items of an element to a list; false as soon as one is unknown.</summary>
    public static bool ParseArray(XElement element, ref List<object>? list)
    {
        if (element.Name != "array")
            return false;

        list ??= [];
        foreach (XElement item in element.Elements())
        {
            if (ParseValue(item) is not { } value)
                return false;

            list.Add(value);
        }

        return true;
    }

    /// <summary>The value of an element; none when it is of an unknown kind.</summary>
    /// <exception cref="FormatException">A number or a date is none.</exception>
    public static object? ParseValue(XElement element)
    {
        Dictionary<string, object>? table = null;
        List<object>? list = null;
        return element.Name.LocalName switch
        {
            "string" or "data" => element.Value,
            "integer" => int.Parse(element.Value, CultureInfo.InvariantCulture),
            "real" => float.Parse(element.Value, CultureInfo.InvariantCulture),
            "date" => DateTime.Parse(element.Value, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind),
            "true" => true,
            "false" => false,
            "dict" => ParseDict(element, ref table) ? table : null,
            "array" => ParseArray(element, ref list) ? list : null,
            _ => null,
        };
    }

    /// <summary>Sets an entry. Tables and lists that meet one of their kind join it; anything else takes the old value's place.</summary>
    public static void MergeInto(Dictionary<string, object> table, string key, object value)
    {
        if (table.GetValueOrDefault(key) is Dictionary<string, object> known && value is Dictionary<string, object> added)
        {
            foreach ((string name, object inner) in added)
                MergeInto(known, name, inner);
        }
        else if (table.GetValueOrDefault(key) is List<object> list && value is List<object> items)
        {
            list.AddRange(items);
        }
        else
        {
            table[key] = value;
        }
    }

    public static void WriteDict(XElement parent, Dictionary<string, object>? table) =>
        parent.Add(new XElement("dict", table?.SelectMany(entry => new[] { new XElement("key", entry.Key), WriteValue(entry.Value) })));

    public static XElement WriteValue(object value) => value switch
    {
        string => new XElement("string", value),
        short or int or long => new XElement("integer", Text(value)),
        float or double or decimal => new XElement("real", Text(value)),
        DateTime date => new XElement("date", date.ToUniversalTime().ToString("O", CultureInfo.InvariantCulture)),
        bool flag => new XElement(flag ? "true" : "false"),
        Dictionary<string, object> table => WriteTable(table),
        List<object> list => new XElement("array", list.Select(WriteValue)),
        _ => new XElement("data", Text(value)),
    };

    private static XElement WriteTable(Dictionary<string, object> table)
    {
        var holder = new XElement("holder");
        WriteDict(holder, table);
        return holder.Elements().First();
    }

    private static string? Text(object value) => Convert.ToString(value, CultureInfo.InvariantCulture);
}
