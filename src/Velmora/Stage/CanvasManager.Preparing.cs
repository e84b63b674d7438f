using Velmora.Engine.Drawing;
using Velmora.Stage.Layout;
using Velmora.Stage.Nodes;

namespace Velmora.Stage;

// What comes on stage soon: its pictures are read while the player still reads what comes before.
public sealed partial class CanvasManager
{
    private static Dictionary<CanvasData.Node, List<Texture?>> prepared = [];

    /// <summary>Begins to read the pictures of all nodes of the layout that have one of these ids; other words are no matter.</summary>
    public static void Prepare(IEnumerable<string> ids)
    {
        HashSet<string> wanted = [.. ids];
        wanted.ExceptWith(Objects.Select(found => found.Type ?? ""));
        prepared = (Document?.Nodes ?? [])
            .Where(node => node.id is not null && wanted.Contains(node.id))
            .ToDictionary(node => node, node => prepared.GetValueOrDefault(node) ?? [.. ReadPictures(node)]);
    }

    private static IEnumerable<Texture?> ReadPictures(CanvasData.Node node)
    {
        if (node is CanvasData.Image { path.Length: > 0 } image)
            yield return Textures.Load(image.path);
        else if (node is CanvasData.Armature figure)
            yield return NodeInstance.ReadAtlas(figure)?.Texture;

        IEnumerable<CanvasData.Node> shown = node is CanvasData.Variants variants
            ? node.Children.Where(child => child.name == variants.@default)
            : node.Children;
        foreach (Texture? picture in shown.SelectMany(ReadPictures))
            yield return picture;
    }
}
