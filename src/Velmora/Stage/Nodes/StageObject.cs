using Velmora.Engine.Drawing;
using Velmora.Stage.Layers;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Nodes;

/// <summary>
/// A named thing on the stage, such as a character: the root of what the layout's node shows, with the variables, the colour
/// and the effect that the script gives to the whole.
/// </summary>
internal sealed class StageObject : NodeInstance
{
    private readonly Dictionary<string, string?> variables = new(StringComparer.Ordinal);
    private Color color = Color.White;
    private Material? effectMaterial;
    private bool isLoadPending = true;

    /// <summary>The place that the object belongs to; none when it was put just anywhere.</summary>
    private string? placeId;

    /// <summary>Where the last such place lies on the present screen.</summary>
    private CanvasManager.ObjectPosScale? place;

    public StageObject(string name, CanvasData.Node node, Location stage)
        : base(new CanvasData.Node(), stage)
    {
        Location.Name = name;
        Type = node.id;
        Children.Add(new NodeInstance(node, Location));
    }

    public string Name => Location.Name;

    /// <summary>The id of the node that the object was built from.</summary>
    public string Type { get; }

    /// <summary>What the place is called that the object was last put at.</summary>
    public string? PosName => place?.Name;

    /// <summary>True from its removal until the stage forgets it.</summary>
    public bool IsRemoved { get; set; }

    public string? GetVar(string name) => variables.GetValueOrDefault(name);

    /// <summary>Chooses variants and replaces texts, from the next <see cref="ApplyLoad"/> on.</summary>
    public void SetVar(string name, string? value)
    {
        if (name.Length == 0 || (variables.TryGetValue(name, out string? old) && old == value))
            return;

        variables[name] = value;
        isLoadPending = true;
    }

    /// <summary>Builds what has changed since the last time, however many changes there were.</summary>
    public void ApplyLoad()
    {
        if (!isLoadPending)
            return;

        isLoadPending = false;
        Children.ForEach(child => child.Load(this, layer: null));
        SetMaterial(effectMaterial);
        Tint(color);
        AssignDepth(this, CanvasManager.DepthStep);
    }

    public void SetColor(Color newColor)
    {
        color = newColor;
        Tint(color);
    }

    /// <summary>Draws the whole object with a material; none lets each picture have its own again.</summary>
    public void SetEffect(Material? material)
    {
        effectMaterial = material;
        SetMaterial(material);
    }

    /// <summary>Brings the object somewhere in some seconds; with the id of a place, it belongs there from now on.</summary>
    public void SetPos(string? locationId, CanvasManager.ObjectPosScale target, float time, Action? onFinish)
    {
        placeId = locationId;
        if (locationId is not null)
            place = target;

        SetPos(target.Pos, target.Scale, time, onFinish);
    }

    /// <summary>
    /// Goes along with its place, which can lie elsewhere on the screen now. Whoever has gone on from there is as far from it as before.
    /// </summary>
    public void FollowPlace()
    {
        if (placeId is null || place is not { } old)
            return;

        place = CanvasManager.GetObjectPosScale(placeId);
        Shift(place.Pos - old.Pos, old.Scale == 0 ? 1 : place.Scale / old.Scale);
    }

    /// <summary>Where the object stands, or a part of it as its node's id names it.</summary>
    public CanvasManager.ObjectPosScale GetPosScale(string? partId)
    {
        var whole = new CanvasManager.ObjectPosScale(Name, Location.Position, Location.Scale);
        if (string.IsNullOrEmpty(partId))
            return whole;

        ApplyLoad();
        return Find(this, whole, layer: null) ?? whole;

        CanvasManager.ObjectPosScale? Find(NodeInstance instance, CanvasManager.ObjectPosScale place, string? layer)
        {
            layer = instance.Node.layer ?? layer;
            if (instance.Node.id == partId)
                return place with { Name = null, Influence = CanvasManager.CameraRoot.GetInfluence(layer) };

            return instance.Children
                .Select(child => Find(child, new(null, place.Pos + (child.GetPos() * place.Scale), place.Scale * child.GetScale()), layer))
                .LastOrDefault(found => found is not null);
        }
    }

    /// <summary>Spreads what stands below a node between its own depth and one that lies nearer by a range, later ones in front.</summary>
    private static void AssignDepth(NodeInstance instance, float range)
    {
        float step = range / (instance.Children.Count + 1);
        for (int i = 0; i < instance.Children.Count; i++)
        {
            instance.Children[i].Location.Depth = -step * (i + 1);
            AssignDepth(instance.Children[i], step);
        }
    }
}
