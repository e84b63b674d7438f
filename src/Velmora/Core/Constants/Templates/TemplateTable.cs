using Velmora.Engine;

namespace Velmora.Core.Constants.Templates;

/// <summary>
/// Template paths by key. Code asks for a template by its key, so that a build can put its own templates in place
/// when the game starts.
/// </summary>
public sealed class TemplateTable
{
    private readonly Dictionary<string, string> originals = [];
    private readonly Dictionary<string, string> replacements = [];

    /// <summary>Starts with one entry for each template of a folder.</summary>
    public TemplateTable(string folder, params ReadOnlySpan<(string Key, string Name)> templates)
    {
        foreach ((string key, string name) in templates)
            originals.Add(key, folder + name);

        GameLoop.Resetting += replacements.Clear;
    }

    public IReadOnlyCollection<string> Keys => originals.Keys;

    public string this[string key] => replacements.GetValueOrDefault(key) ?? originals[key];

    /// <summary>Adds a template that lies elsewhere.</summary>
    public TemplateTable With(string key, string path)
    {
        originals.Add(key, path);
        return this;
    }

    /// <summary>Makes the key lead to another template for the rest of the run.</summary>
    public void Replace(string key, string path) => replacements[key] = path;
}
