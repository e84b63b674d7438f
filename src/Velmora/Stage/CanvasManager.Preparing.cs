using Velmora.Stage.Layout;
using Velmora.Stage.Nodes;

namespace Velmora.Stage;

// What comes on stage soon: its files are read while the player still reads what comes before.
public sealed partial class CanvasManager
{
    /// <summary>The pictures and figures of each node, so that they stay until they show.</summary>
    private static Dictionary<CanvasData.Node, List<object?>> prepared = [];

    private static List<CanvasData.Node> unprepared = [];

    /// <summary>
    /// Has the pictures and figures of all nodes of the layout read that have one of these ids, from the next frame on; other words
    /// are no matter.
    /// </summary>
    public static void Prepare(IEnumerable<string> ids)
    {
        HashSet<string> wanted = [.. ids];
        wanted.ExceptWith(Objects.Select(found => found.Type ?? ""));
        CanvasData.Node[] nodes = [.. (Document?.Nodes ?? []).Where(node => node.id is not null && wanted.Contains(node.id))];
        unprepared = [.. nodes.Where(node => !prepared.ContainsKey(node) || unprepared.Contains(node))];
        prepared = nodes.Where(prepared.ContainsKey).ToDictionary(node => node, node => prepared[node]);
    }

    /// <summary>The files of a figure, which are there at once if it was prepared.</summary>
    internal static FigureFiles ReadFigure(CanvasData.Armature node) =>
        prepared.Values.SelectMany(kept => kept).OfType<FigureFiles>().FirstOrDefault(files => files.Node == node) ?? new FigureFiles(node);

    /// <summary>One node a frame, so that none takes long.</summary>
    private static void PrepareNext()
    {
        if (unprepared is not [CanvasData.Node next, ..])
            return;

        if (!prepared.TryGetValue(next, out List<object?>? files))
            prepared[next] = files = [.. ReadAhead(next)];

        if (files.OfType<FigureFiles>().All(figure => figure.TryReadPicture()))
            unprepared.RemoveAt(0);
    }

    private static IEnumerable<object?> ReadAhead(CanvasData.Node node)
    {
        if (node is CanvasData.Image { path.Length: > 0 } image)
            yield return Textures.Load(image.path, image.Source);
        else if (node is CanvasData.Armature figure && figure.GetAtlasPath() is not null)
            yield return new FigureFiles(figure);

        IEnumerable<CanvasData.Node> shown = node is CanvasData.Variants variants
            ? node.Children.Where(child => child.name == variants.@default)
            : node.Children;
        foreach (object? read in shown.SelectMany(ReadAhead))
            yield return read;
    }
}
