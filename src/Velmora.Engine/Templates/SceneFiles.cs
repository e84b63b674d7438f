using Velmora.Engine.Objects;
using Velmora.Engine.Templates.Plans;
using Velmora.Engine.UI;

namespace Velmora.Engine.Templates;

/// <summary>The scenes that the game brings along: files below <c>content/Scenes</c> that hold several root objects.</summary>
public static class SceneFiles
{
    /// <summary>Where those files lie.</summary>
    public static string Folder => Path.Combine(Resources.Folder, "Scenes");

    public static bool Exists(string name) => File.Exists(FindFile(name));

    /// <summary>Builds the roots of a scene outside of every loaded one. Its pictures are read while it gets ready to show them.</summary>
    public static IReadOnlyList<SceneObject> Build(string name)
    {
        if (!Exists(name))
            throw new FileNotFoundException($"There is no scene '{name}'.");

        SceneObject[] roots = TemplateCopy.Build(TemplateReader.ReadScene(TemplateFile.Read(FindFile(name)), name));
        foreach (SceneObject root in roots)
            ReadPictures(root);

        return roots;
    }

    private static void ReadPictures(SceneObject node)
    {
        if (!node.IsActive)
            return;

        foreach (Graphic graphic in node.Components.OfType<Graphic>())
            graphic.Picture?.ReadAhead();

        foreach (SceneObject child in node.Children)
            ReadPictures(child);
    }

    private static string FindFile(string name) => Path.Combine(Folder, name + ".xml");
}
