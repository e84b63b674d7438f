using Velmora.Engine.Objects;
using Velmora.Engine.Templates.Plans;

namespace Velmora.Engine.Templates;

/// <summary>The scenes that the game brings along: files below <c>content/Scenes</c> that hold several root objects.</summary>
public static class SceneFiles
{
    public static bool Exists(string name) => File.Exists(FindFile(name));

    /// <summary>Builds the roots of a scene outside of every loaded one.</summary>
    public static IReadOnlyList<SceneObject> Build(string name)
    {
        if (!Exists(name))
            throw new FileNotFoundException($"There is no scene '{name}'.");

        return TemplateCopy.Build(TemplateReader.ReadScene(TemplateFile.Read(FindFile(name)), name));
    }

    private static string FindFile(string name) => Path.Combine(Resources.Folder, "Scenes", name + ".xml");
}
