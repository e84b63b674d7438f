using System.Xml.Serialization;
using Velmora.Core.Constants.Templates;
using Velmora.Core.Util.Files;
using Velmora.Engine.Templates;

namespace Velmora.UI.Framework;

/// <summary>Copies templates into the scene, and lets a build put templates and pictures of its own in place of the usual ones.</summary>
public static class TemplateManager
{
    private const string CustomFolder = "Custom/";
    private const string LocalizedFolder = CustomFolder + "localized/";

    private static List<ResFile>? resourcesList;

    static TemplateManager() => GameLoop.Resetting += () => resourcesList = null;

    /// <summary>What this build replaces, as the file <c>Custom/resList.xml</c> says. Of two entries for one thing the first counts.</summary>
    public static IReadOnlyList<ResFile> ResourcesList => resourcesList ??= ReadResourcesList();

    /// <summary>Makes a copy of a template below a parent; none when there is no such template.</summary>
    public static SceneObject? LoadTemplate(string path, SceneObject parent, Action<SceneObject>? onInstantiate = null)
    {
        if (Resources.Load<Template>(path) is not { } template)
        {
            Log.Error($"Prefab not found: {path}");
            return null;
        }

        SceneObject copy = template.Instantiate(parent);
        onInstantiate?.Invoke(copy);
        return copy;
    }

    /// <summary>Lets all template tables lead to what the build has of its own for this language, or for every language.</summary>
    public static void ConfigureTemplates(string languageCode)
    {
        TemplateTable[] tables = [EngineV1TemplateTable.Paths, ModalTemplateTable.Paths, GameTemplateTable.Paths, PageTemplateTable.Paths];
        foreach (TemplateTable table in tables)
            table.Remap(name => FindReplacement(name, languageCode));
    }

    /// <summary>The path of what the build has for a language in place of the thing with this name.</summary>
    public static string? FindLocalized(string name, string languageCode) =>
        languageCode.Length == 0 ? null : Find(name, file => file.filePath.Contains($"{LocalizedFolder}{languageCode}/"));

    private static string? FindReplacement(string name, string languageCode) =>
        FindLocalized(name, languageCode)
            ?? Find(name, file => file.filePath.Contains(CustomFolder) && !file.filePath.Contains(LocalizedFolder));

    private static string? Find(string name, Func<ResFile, bool> isMeant) =>
        ResourcesList.FirstOrDefault(file => file.fileName == name && isMeant(file))?.filePath;

    private static List<ResFile> ReadResourcesList()
    {
        if (Resources.Load<string>(CustomFolder + "resList") is not { } text)
            return [];

        try
        {
            ResFile[] files = XmlFileSerializer.FromXmlText<ResFile[]>(text) ?? [];
            Log.Info($"{files.Length} assets loaded from the resourcesList");
            return [.. files];
        }
        catch (InvalidOperationException exception)
        {
            Log.Error($"{CustomFolder}resList.xml cannot be read, so nothing is replaced: {exception.Message} {exception.InnerException?.Message}");
            return [];
        }
    }

    /// <summary>One replacement. The names are those of the file.</summary>
    [XmlType("ResFile")]
    public sealed record ResFile
    {
        /// <summary>The name of the thing that is replaced, without folder and ending.</summary>
        public string fileName = "";

        public string filePath = "";

        public string langCode = "";
    }
}
