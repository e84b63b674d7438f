using System.Numerics;

namespace Velmora.Stage.Layers;

/// <summary>
/// The place of one node on the stage. What the node shows can lie on several layers, so the place has a scene object on
/// each layer that uses it, below that of the place around it. They all stand, turn, grow and hide alike.
/// </summary>
internal class Location(Location? parent)
{
    private readonly Dictionary<string, SceneObject> objects = new(StringComparer.Ordinal);

    /// <summary>What the scene objects are called.</summary>
    public string Name
    {
        get;
        set => Set(ref field, value);
    } = "node";

    /// <summary>In canvas units within the place around it.</summary>
    public Vector2 Position
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>What has the smaller depth is in front.</summary>
    public float Depth
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>In degrees, counter-clockwise.</summary>
    public float Rotation
    {
        get;
        set => Set(ref field, value);
    }

    public float Scale
    {
        get;
        set => Set(ref field, value);
    } = 1;

    public bool IsFlipped
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Whether the place shows, as far as those around it do.</summary>
    public bool IsActive
    {
        get;
        set => Set(ref field, value);
    } = true;

    /// <summary>The scene object on a layer, made when first asked for; none when the stage has no such layer.</summary>
    public SceneObject? GetOrCreateObject(string? layer)
    {
        if (layer is null)
            return null;

        if (objects.TryGetValue(layer, out SceneObject? existing))
            return existing;

        SceneObject? outer = parent is null ? CanvasManager.FindLayer(layer)?.Root : parent.GetOrCreateObject(layer);
        if (outer is null)
            return null;

        SceneObject created = outer.CreateChild(Name);
        objects.Add(layer, created);
        Place(created, layer);
        return created;
    }

    /// <summary>The scene object on a layer, if there is one.</summary>
    public SceneObject? GetObject(string layer) => objects.GetValueOrDefault(layer);

    /// <summary>Takes the scene objects away with all below them. New ones will stand at the same place.</summary>
    public virtual void Clear()
    {
        foreach (SceneObject place in objects.Values)
            place.Destroy();

        objects.Clear();
    }

    protected virtual Vector2 PositionOn(string layer) => Position;

    protected virtual Vector2 ScaleOn(string layer) => new(IsFlipped ? -Scale : Scale, Scale);

    private void Set<T>(ref T value, T newValue)
    {
        if (EqualityComparer<T>.Default.Equals(value, newValue))
            return;

        value = newValue;
        foreach ((string layer, SceneObject place) in objects)
            Place(place, layer);
    }

    private void Place(SceneObject target, string layer)
    {
        target.Name = Name;
        target.IsActive = IsActive;
        target.Transform.LocalPosition = new Vector3(PositionOn(layer), Depth);
        target.Transform.LocalScale = new Vector3(ScaleOn(layer), 1);
        target.Transform.LocalAngle = Rotation;
    }
}
