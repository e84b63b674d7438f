namespace Velmora.Stage.Layout;

/// <summary>The stage of a chapter as its layout document describes it: the canvas, its layers, and a tree of named nodes.</summary>
public sealed partial class CanvasData
{
    private readonly OrderedDictionary<string, string> attributes = new(StringComparer.Ordinal);

    /// <summary>The canvas's width in canvas units; 0 when the document does not give a whole number.</summary>
    public int Width => AttributeInt("w");

    public int Height => AttributeInt("h");

    public List<Layer> Layers { get; } = [];

    /// <summary>The top-level nodes.</summary>
    public List<Node> Nodes { get; } = [];

    /// <summary>The resource paths of the documents that were included.</summary>
    public List<string> Includes { get; } = [];

    public bool HasAttribute(string name) => attributes.ContainsKey(name);

    public string? Attribute(string name) => attributes.GetValueOrDefault(name);

    public int AttributeInt(string name) => int.TryParse(Attribute(name), out int value) ? value : 0;

    public void SetAttribute(string name, string value) => attributes[name] = value;

    /// <summary>The top-level node with this id.</summary>
    public Node? GetNode(string? id) => Nodes.Find(node => node.id == id);

    /// <summary>The top-level nodes of a type, or all of them.</summary>
    public IEnumerable<Node> GetNodes(string? type = null) => Nodes.Where(node => type is null || node.type == type);

    /// <summary>A layer of the stage: the camera that draws it, and how far it follows the stage's camera.</summary>
    public sealed record Layer(string Name, string? Camera, float Influence = 1)
    {
        /// <summary>The file and the line that describe it, to begin a message with.</summary>
        public string Source { get; init; } = "";
    }
}
