using System.Xml;
using System.Xml.Linq;
using Velmora.Core.Util.Files;
using Velmora.Data.Resources;
using Velmora.Engine.Templates;

namespace Velmora.Stage.Layout;

// Reads a document and all that it includes.
public sealed partial class CanvasData
{
    /// <summary>Deeper documents would need more stack than there is.</summary>
    private const int MaxDepth = 100;

    /// <summary>A document can include the same one many times over, and so can that one.</summary>
    private const int MaxFiles = 500;

    /// <summary>What pages of the web call some attributes, which their authors try first.</summary>
    private static readonly Dictionary<string, string> WebNames = new(StringComparer.OrdinalIgnoreCase)
    {
        ["src"] = "path",
        ["href"] = "path",
        ["width"] = "w",
        ["height"] = "h",
        ["opacity"] = "a",
        ["alpha"] = "a",
    };

    /// <summary>Begins the ids of nodes that have no name.</summary>
    private const string Unnamed = "_ID#";

    /// <summary>Counts the nodes without a name over all documents of a run.</summary>
    private static int unnamedCount;

    static CanvasData() => GameLoop.Resetting += () => unnamedCount = 0;

    /// <summary>
    /// Reads a document by its resource path. False, with a message in the log, when it or one that it includes is missing,
    /// not well-formed or no stage layout. A value of the wrong kind, and more than a stage can hold, throw a
    /// <see cref="FormatException"/> that tells file and line.
    /// </summary>
    public bool Load(string path)
    {
        attributes.Clear();
        Nodes.Clear();
        Layers.Clear();
        Includes.Clear();

        List<(string Path, XElement Element)> roots = [];
        if (!LoadFile(path, [], roots))
            return false;

        // The main document comes first, then what it includes, last to first.
        roots.Reverse();
        foreach (XAttribute attribute in roots[0].Element.Attributes())
            attributes[attribute.Name.LocalName] = attribute.Value;

        foreach ((string file, XElement root) in roots)
        {
            CheckWords(root, file);
            foreach (XElement element in root.Elements())
            {
                if (element.Name.LocalName == "layer")
                    AddLayer(element, file);
                else
                    Nodes.Add(ParseNode(element, file, depth: 1));
            }
        }

        return true;
    }

    /// <summary>Appends the roots of the included documents, then that of the document itself.</summary>
    private bool LoadFile(string path, HashSet<string> open, List<(string Path, XElement Element)> roots)
    {
        if (!open.Add(path))
            return Fail("includes itself");

        if (ResourceProvider.LoadText(path) is not { } text)
            return Fail("is missing");

        XElement root;
        try
        {
            root = XmlFileSerializer.ReadElement(text);
        }
        catch (XmlException error)
        {
            return Fail($"is not well-formed in line {error.LineNumber}: {XmlMistake.Describe(error, text).TrimEnd('.')}");
        }

        if (root.Name.LocalName != "canvas")
            return Fail($"begins with <{root.Name.LocalName}> instead of <canvas>");

        foreach (XElement include in root.Elements("include"))
        {
            if (Includes.Count + open.Count > MaxFiles)
                throw Mistake(path, include, $"more than {MaxFiles} files are included");

            string included = $"{path[..Math.Max(0, path.LastIndexOf('/'))]}/{include.Attribute("path")?.Value}";
            if (!LoadFile(included, open, roots))
            {
                string hint = path.Contains('/') ? "" : " A stage that includes others lies in a folder, such as stage/layout.xml.";
                Log.Error($"{path}:{LineOf(include)}: \"{included}\" cannot be included.{hint}");
                return false;
            }

            Includes.Add(included);
        }

        open.Remove(path);
        roots.Add((path, root));
        return true;

        bool Fail(string reason)
        {
            Log.Error($"The stage layout \"{path}\" {reason}.");
            return false;
        }
    }

    private void AddLayer(XElement element, string file)
    {
        if (element.Attribute("name")?.Value is not { Length: > 0 } name)
        {
            Log.Mistake($"{file}:{LineOf(element)}: a layer without a name is left out.");
            return;
        }

        float influence = 1;
        if (element.Attribute("influence") is { } text && !NodeField.TryNumber(text.Value, out influence))
        {
            influence = 1;
            Log.Mistake($"{file}:{LineOf(text)}: influence cannot be \"{text.Value}\", so it is 1.");
        }

        CheckComma(element.Attribute("influence"), file);
        string[] known = ["name", "camera", "influence"];
        foreach (XAttribute attribute in element.Attributes().Where(attribute => !known.Contains(attribute.Name.LocalName)))
            Log.Mistake($"{file}:{LineOf(attribute)}: <layer> has no \"{attribute.Name.LocalName}\".{Suggestion.For(attribute.Name.LocalName, known)}");

        Layers.Add(new Layer(name, element.Attribute("camera")?.Value, influence) { Source = $"{file}:{LineOf(element)}: " });
    }

    /// <summary>Half of the world writes 0,3. Here that is 3, as 1,000 is 1000.</summary>
    internal static void CheckComma(XAttribute? number, string file)
    {
        if (number?.Value.Contains(',') == true)
            Log.Mistake($"{file}:{LineOf(number)}: the comma in {number} does not count: numbers have a point.");
    }

    /// <summary>False for what stands in place of a name that the document does not give.</summary>
    internal static bool IsName(string name) => !name.StartsWith(Unnamed, StringComparison.Ordinal);

    private static int LineOf(IXmlLineInfo place) => place.LineNumber;

    private static FormatException Mistake(string file, XObject place, string what) => new($"{file}:{LineOf(place)}: {what}.");

    private static Node ParseNode(XElement element, string file, int depth)
    {
        if (depth > MaxDepth)
            throw Mistake(file, element, $"nodes are nested more than {MaxDepth} deep");

        string type = element.Name.LocalName;
        string? kind = element.Attribute("as")?.Value;
        Node node = CreateNode(string.IsNullOrEmpty(kind) ? type : kind);
        node.Source = $"{file}:{LineOf(element)}";
        node.type = type;
        node.id = element.Attribute("name")?.Value ?? $"{Unnamed}{unnamedCount++}";
        node.name = element.Attribute("uiname")?.Value ?? node.id;

        foreach (XAttribute attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            if (type == "include" || name is "as" or "id" or "type" or "name" or "uiname" || attribute.Value.Length == 0)
                continue;

            if (NodeField.Find(node, name) is not { } field)
                Log.Mistake($"{file}:{LineOf(attribute)}: <{type}> has no \"{name}\".{HintFor(node, name)}");
            else if (!field.TryWrite(node, attribute.Value))
                throw Mistake(file, attribute, $"{name} cannot be \"{attribute.Value}\"");
            else if (field.Type == typeof(float))
                CheckComma(attribute, file);
        }

        CheckWords(element, file);
        node.Children.AddRange(element.Elements().Select(child => ParseNode(child, file, depth + 1)));
        return node;
    }

    /// <summary>What was meant by an attribute that a node does not have, or by the element if that should have it.</summary>
    private static string HintFor(Node node, string attribute)
    {
        string hint = Suggestion.For(WebNames.GetValueOrDefault(attribute, attribute), NodeField.Of(node).Select(known => known.Name));
        return hint.Length > 0
            ? hint
            : Suggestion.For($"<{node.type}>", Kinds.Where(kind => NodeField.Find(kind.Value(), attribute) is not null).Select(kind => $"<{kind.Key}>"));
    }

    private static void CheckWords(XElement element, string file)
    {
        if (element.Nodes().OfType<XText>().FirstOrDefault(words => !string.IsNullOrWhiteSpace(words.Value)) is { } lost)
            Log.Mistake($"{file}:{LineOf(lost) + lost.Value.TakeWhile(char.IsWhiteSpace).Count(letter => letter == '\n')}: \"{lost.Value.Trim()}\" does not show: what a <text> says stands in its attribute, as in <text text=\"Hello\"/>.");
    }
}
