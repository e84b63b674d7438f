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

    /// <summary>Makes every key lead to what is found for the name of its own template, and back to that where nothing is.</summary>
    public void Remap(Func<string, string?> findReplacement)
    {
        replacements.Clear();
        foreach ((string key, string path) in originals)
        {
            if (findReplacement(path.Split('/')[^1]) is { } replacement)
                replacements.Add(key, replacement);
        }
    }
}
