using Velmora.Data.Resources;
using Velmora.Stage.Armatures;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Nodes;

/// <summary>What a figure of joints is made from. Its skeleton and its picture are read on other threads.</summary>
internal sealed class FigureFiles
{
    private readonly Task<ArmatureData?> skeleton;

    /// <summary>Begins to read the files that a node names.</summary>
    public FigureFiles(CanvasData.Armature node)
    {
        Node = node;
        string? text = ResourceProvider.LoadText(node.path);
        skeleton = Task.Run(() => ArmatureReader.Read(node.path!, text, node.armature));
        Atlas = ReadAtlas(node.GetAtlasPath()!);
    }

    public CanvasData.Armature Node { get; }

    /// <summary>None when it is missing or damaged.</summary>
    public ArmatureAtlas? Atlas { get; }

    /// <summary>None when it is missing or damaged.</summary>
    public ArmatureData? Skeleton => skeleton.Result;

    private static ArmatureAtlas? ReadAtlas(string path)
    {
        string folder = path[..(path.LastIndexOf('/') + 1)];
        return ArmatureAtlas.Read(path, ResourceProvider.LoadText(path), image => CanvasManager.Textures.Load(folder + image));
    }
}
