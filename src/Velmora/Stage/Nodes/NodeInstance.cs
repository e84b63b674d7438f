using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Stage.Armatures;
using Velmora.Stage.Layers;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Nodes;

/// <summary>
/// A node of the layout as it stands on the stage: it has a place, may show something there, and has the nodes below it.
/// </summary>
internal partial class NodeInstance(CanvasData.Node node, Location? parent)
{
    /// <summary>Whether somebody last showed the node or hid it; the layout decides until then.</summary>
    private bool? isShown;

    public CanvasData.Node Node { get; } = node;

    public Location Location { get; } = new(parent);

    public List<NodeInstance> Children { get; } = [];

    /// <summary>Whether neither the instance nor anything below it has something to show.</summary>
    public bool IsEmpty => piece is null && Children.TrueForAll(child => child.IsEmpty);

    /// <summary>Whether the instance and all below it show nothing but clear pictures, if anything.</summary>
    public bool IsClear => (piece is null || Picture is { Sprite.VisibleBounds.Size: { X: 0, Y: 0 } }) && Children.TrueForAll(child => child.IsClear);

    /// <summary>Calls an action with this instance and all below it, parents first.</summary>
    public void ForEach(Action<NodeInstance> action)
    {
        action(this);

        // Some actions take parts away.
        for (int i = 0; i < Children.Count; i++)
            Children[i].ForEach(action);
    }

    /// <summary>Shows or hides the instance, or else all of a name at and below it.</summary>
    public void Show(bool show, string? target = null)
    {
        if (target is null || Node.name == target)
        {
            isShown = show;
            Location.IsActive = show;
        }

        if (target is not null)
            Children.ForEach(child => child.Show(show, target));
    }

    /// <summary>
    /// Tells whether a picture is opaque at a point of the world. One that was hidden is not there; one that the layout
    /// itself leaves invisible is an area to tap.
    /// </summary>
    /// <param name="layer">The layer that is looked at.</param>
    /// <param name="point">The point.</param>
    /// <param name="countsFigures">Whether a figure of joints is hit, too, and a text anywhere in the room that it takes.</param>
    public bool HitTest(string layer, Vector3 point, bool countsFigures = false)
    {
        if (isShown == false)
            return false;

        return (IsOn(layer) && (IsOpaqueAt(point) || (countsFigures && IsFigureAt(point))))
            || Children.Exists(child => child.HitTest(layer, point, countsFigures));
    }

    /// <summary>What of the instance lies on a layer, to be seen or as an area to tap.</summary>
    public IEnumerable<Renderer> FindParts(string layer)
    {
        if (isShown == false)
            return [];

        IEnumerable<Renderer> below = Children.SelectMany(child => child.FindParts(layer));
        return IsOn(layer) ? below.Prepend(piece!) : below;
    }

    /// <summary>Takes away all that the instance and those below it show. Whoever waits for a movement goes on.</summary>
    public void Clear()
    {
        ClearChildren();
        Location.Clear();
        Armature? figure = Figure;
        piece = null;
        lipSync = null;
        isLoaded = false;
        ownMotion = null;
        Move(null);
        figure?.Stop();
    }

    private bool IsOn(string layer) => piece is not null && piece.SceneObject.Parent == Location.GetObject(layer);

    private void ClearChildren()
    {
        NodeInstance[] cleared = [.. Children];
        Children.Clear();
        foreach (NodeInstance child in cleared)
            child.Clear();
    }
}
