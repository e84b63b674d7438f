namespace Velmora.Engine.Templates.Plans;

/// <summary>One use of a template file: names written in it mean its own objects before those of templates that it uses.</summary>
internal sealed class TemplateScope(string path, TemplateScope? outer)
{
    public string Path => path;

    /// <summary>True when the file at a path is being read already, here or further out.</summary>
    public bool IsWithin(string other) => path == other || outer?.IsWithin(other) == true;
}
