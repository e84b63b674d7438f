using System.Globalization;
using System.Xml.Linq;
using Velmora.Engine.Drawing;
using Velmora.Engine.Templates.Plans;

namespace Velmora.Engine.Templates;

/// <summary>
/// The look that all templates share, from <c>content/Styles.xml</c>: colours by name, and styles, which are sets of
/// attributes that an element takes over with "style".
/// </summary>
internal static class Styles
{
    private static Dictionary<string, Color>? colors;
    private static Dictionary<string, XElement> styles = [];

    static Styles() => GameLoop.Resetting += () => colors = null;

    /// <summary>
    /// Reads a colour's name or "#RRGGBB"; a number behind it is its alpha, as in "white 0.18". Three numbers are
    /// its channels, which may go beyond 1 to make brighter what they colour.
    /// </summary>
    public static Color ReadColor(string text, XObject source)
    {
        if (Numbers.TryRead(text, out float[] channels) && channels.Length == 3)
            return new Color(channels[0], channels[1], channels[2]);

        string[] parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Dictionary<string, Color> named = Load();
        if (parts.Length is 0 or > 2 || !(named.TryGetValue(parts[0], out Color color) || Color.TryParse(parts[0], out color)))
            throw new TemplateException(source, $"'{text}' is no colour.{Suggestion.For(text, named.Keys)}");

        if (parts.Length == 1)
            return color;

        return float.TryParse(parts[1], NumberStyles.Float, CultureInfo.InvariantCulture, out float alpha)
            ? color.WithAlpha(alpha)
            : throw new TemplateException(source, $"'{parts[1]}' is no alpha; it runs from 0 to 1.");
    }

    /// <summary>The attributes of an element: those of its style first, which its own then replace.</summary>
    public static IEnumerable<XAttribute> GetAttributes(XElement element)
    {
        if (element.Attribute("style") is not { } style)
            return element.Attributes();

        Load();
        if (!styles.TryGetValue(style.Value, out XElement? set) || set == element)
            throw new TemplateException(style, $"There is no style '{style.Value}'.{Suggestion.For(style.Value, styles.Keys)}");

        return GetAttributes(set)
            .Where(attribute => attribute.Name != "name" && element.Attribute(attribute.Name) is null)
            .Concat(element.Attributes().Where(attribute => attribute != style));
    }

    private static Dictionary<string, Color> Load()
    {
        if (colors is not null)
            return colors;

        colors = new Dictionary<string, Color>(StringComparer.OrdinalIgnoreCase);
        styles = [];
        string file = Path.Combine(Resources.Folder, "Styles.xml");
        if (!File.Exists(file))
            return colors;

        foreach (XElement element in TemplateFile.Read(file).Elements())
        {
            string name = element.Attribute("name")?.Value ?? throw new TemplateException(element, "This needs a name.");
            switch (element.Name.LocalName)
            {
                case "Color":
                    XAttribute value = element.Attribute("value") ?? throw new TemplateException(element, "This needs a value.");
                    colors[name] = ReadColor(value.Value, value);
                    break;
                case "Style":
                    styles[name] = element;
                    break;
                default:
                    throw new TemplateException(element, "Only 'Color' and 'Style' can stand here.");
            }
        }

        return colors;
    }
}
