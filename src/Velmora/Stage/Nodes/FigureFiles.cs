using Velmora.Data.Resources;
using Velmora.Stage.Armatures;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Nodes;

/// <summary>What a figure of joints is made from. Its skeleton, the list of its parts and its picture are read on other threads.</summary>
internal sealed class FigureFiles
{
    private readonly Task<ArmatureData?> skeleton;
    private readonly Task<AtlasFile?> parts;
    private readonly Lazy<ArmatureAtlas?> atlas;

    /// <summary>Begins to read the files that a node names.</summary>
    public FigureFiles(CanvasData.Armature node)
    {
        Node = node;
        string path = node.GetAtlasPath()!;
        string? list = ResourceProvider.LoadText(path);
        parts = Task.Run(() => AtlasFile.Read(path, list));
        string? text = ResourceProvider.LoadText(node.path);
        skeleton = Task.Run(() => ArmatureReader.Read(node.path!, text, node.armature));
        atlas = new(() => ReadAtlas(path[..(path.LastIndexOf('/') + 1)]));
    }

    public CanvasData.Armature Node { get; }

    /// <summary>None when it is missing or damaged.</summary>
    public ArmatureAtlas? Atlas => atlas.Value;

    /// <summary>None when it is missing or damaged.</summary>
    public ArmatureData? Skeleton => skeleton.Result;

    /// <summary>Begins to read the picture, once the list of parts has told its name.</summary>
    public bool TryReadPicture()
    {
        if (parts.IsCompleted)
            _ = Atlas;

        return atlas.IsValueCreated;
    }

    private ArmatureAtlas? ReadAtlas(string folder) =>
        parts.Result is { } file && CanvasManager.Textures.Load(folder + file.Picture, Node.Source) is { } picture ? new ArmatureAtlas(file, picture) : null;
}
