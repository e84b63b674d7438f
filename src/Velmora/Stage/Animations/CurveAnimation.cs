using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using Velmora.Core.Util.Files;
using Velmora.Engine.Templates;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Animations;

/// <summary>Named curves from a story's XML file, along which things on the stage move, turn, grow and fade.</summary>
public sealed partial class CurveAnimation
{
    private static readonly string[] MovingCurves = ["pos vec2", "scale float", "rot float", "alpha float"];

    /// <summary>A cloud may take minutes, but who writes more than this has counted milliseconds.</summary>
    private const float LongTime = 1000 * 1000;

    private readonly List<(string Name, object Curve)> curves = [];
    private string file = "";

    /// <summary>The end of the longest curve in milliseconds.</summary>
    public int Length { get; private set; }

    public bool Looped { get; private set; }

    /// <summary>
    /// Reads a document; false when its root is not "animation". Other mistakes throw a <see cref="FormatException"/> that tells
    /// file and line. The log names what moves nothing.
    /// </summary>
    public bool LoadXML(string text, string name = "")
    {
        file = name;
        curves.Clear();
        Length = 0;

        XElement root = ReadRoot(text);
        if (root.Name.LocalName != "animation")
            return false;

        CheckAttributes(root, "loop");
        Looped = bool.TryParse(root.Attribute("loop")?.Value, out bool isLooped)
            ? isLooped
            : throw Mistake(root, "loop must be true or false");

        foreach (XElement element in ElementsOf(root))
        {
            if (element.Name.LocalName == "curve")
                AddCurve(element);
            else if (Suggestion.For(element.Name.LocalName, ["curve"]) is { Length: > 0 } hint)
                Log.Mistake($"{file}:{LineOf(element)}: nothing moves by a <{element.Name.LocalName}>.{hint}");
        }

        return true;
    }

    /// <summary>The first curve of this name and kind; all curves of an animation begin anew at the end of the longest.</summary>
    public Curve<T>? GetCurve<T>(string name)
        where T : struct
    {
        foreach ((string other, object curve) in curves)
        {
            if (other == name && curve is Curve<T> found)
            {
                found.Length = Length;
                return found;
            }
        }

        return null;
    }

    /// <summary>A curve without keys says nothing, so it counts as none.</summary>
    private void AddCurve(XElement element)
    {
        string? name = element.Attribute("name")?.Value;
        string? type = element.Attribute("type")?.Value;
        CheckAttributes(element, "name", "type");
        if (!MovingCurves.Contains($"{name} {type}"))
            Log.Mistake($"{file}:{LineOf(element)}: nothing moves by a curve \"{name}\" of the type \"{type}\". There are pos (vec2), scale, rot and alpha (float).");

        if (string.IsNullOrEmpty(name) || !element.HasElements)
            return;

        switch (type)
        {
            case "vec2":
                Add(new Curve<Vector2>((from, to, part) => Vector2.Lerp(from, to, Math.Clamp(part, 0, 1))), key => new Vector2(ReadFloat(key, "x"), ReadFloat(key, "y")), "x", "y");
                break;
            case "float":
                Add(new Curve<float>((from, to, part) => from + ((to - from) * part)), key => ReadFloat(key, "v"), "v");
                break;
        }

        void Add<T>(Curve<T> curve, Func<XElement, T> readValue, params string[] values)
            where T : struct
        {
            foreach (XElement key in ElementsOf(element))
            {
                CheckAttributes(key, ["t", .. values]);
                curve.Add(ReadMilliseconds(key), readValue(key));
            }

            curve.Looped = Looped;
            Length = Math.Max(Length, curve.Length);
            curves.Add((name, curve));
        }
    }

    private XElement ReadRoot(string text)
    {
        try
        {
            return XmlFileSerializer.ReadElement(text);
        }
        catch (XmlException error)
        {
            throw new FormatException($"{file}:{error.LineNumber}: the file is not well-formed: {error.Message}", error);
        }
    }

    /// <summary>Tells of what would be passed over.</summary>
    private void CheckAttributes(XElement element, params string[] known)
    {
        foreach (XAttribute attribute in element.Attributes().Where(attribute => !known.Contains(attribute.Name.LocalName)))
            Log.Mistake($"{file}:{LineOf(attribute)}: this <{element.Name.LocalName}> has no \"{attribute.Name.LocalName}\", only {string.Join(", ", known)}.");
    }

    /// <summary>Only elements can stand inside the root and its curves; a text or comment there is a mistake.</summary>
    private IEnumerable<XElement> ElementsOf(XElement parent) => parent.Nodes()
        .Where(node => node is not XText text || !string.IsNullOrWhiteSpace(text.Value))
        .Select(node => node as XElement ?? throw Mistake(node, $"only elements can stand in <{parent.Name.LocalName}>"));

    /// <summary>Whoever waits for a curve would wait for ever at a time that the stage's clock never reaches.</summary>
    private int ReadMilliseconds(XElement key)
    {
        float time = ReadFloat(key, "t") * 1000f;
        if (time is >= LongTime and < int.MaxValue)
            Log.Mistake($"{file}:{LineOf(key)}: t counts seconds, and {time / 1000} are very long.");

        return time is >= 0 and < int.MaxValue ? (int)time : throw Mistake(key, $"t cannot be \"{key.Attribute("t")?.Value}\"");
    }

    private float ReadFloat(XElement element, string name)
    {
        if (element.Attribute(name) is not { Value: { Length: > 0 } text } attribute)
            return 0;

        CanvasData.CheckComma(attribute, file);
        return float.TryParse(text, out float value) ? value : throw Mistake(element, $"{name} cannot be \"{text}\"");
    }

    private static int LineOf(IXmlLineInfo place) => place.LineNumber;

    private FormatException Mistake(XObject place, string what) => new($"{file}:{LineOf(place)}: {what}.");
}
