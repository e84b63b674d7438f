using System.Xml.Linq;
using Velmora.Engine.Content;
using Velmora.Engine.Objects;
using Velmora.Engine.Templates.Plans;

namespace Velmora.Engine.Templates;

/// <summary>A tree of scene objects that was written down, to be copied into scenes; see docs/templates.md.</summary>
public sealed class Template
{
    private readonly string path;
    private TemplatePlan? plan;
    private SceneObject? prototype;

    private Template(XElement source, string path)
    {
        Source = source;
        this.path = path;
    }

    /// <summary>An unused copy that stands outside every scene and never wakes: for reading, naming and cloning.</summary>
    public SceneObject Prototype => prototype ??= TemplateCopy.Build(Plan)[0];

    internal XElement Source { get; }

    private TemplatePlan Plan => plan ??= TemplateReader.Read(Source, path);

    /// <summary>Reads a template from text; the path stands for it in messages and gives the copies their name.</summary>
    public static Template Parse(string text, string path) => new(TemplateFile.Parse(text, path), path);

    /// <summary>
    /// Makes a copy below a parent, or as a root of the active scene, at the place that the template gives it.
    /// It wakes inside this call, when all of it is there.
    /// </summary>
    public SceneObject Instantiate(SceneObject? parent = null)
    {
        SceneObject copy = TemplateCopy.Build(Plan)[0];
        copy.SetParent(parent, keepWorld: false);
        return copy;
    }

    internal static Template Open(string file) => new(TemplateFile.Read(file), Path.ChangeExtension(ContentFiles.NameForMessages(file), null));
}
