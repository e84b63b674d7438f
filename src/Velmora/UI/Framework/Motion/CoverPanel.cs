using System.Numerics;

namespace Velmora.UI.Framework.Motion;

/// <summary>Enlarges its object, about its pivot, until what it shows covers the parent: the background of a window of any shape.</summary>
public sealed class CoverPanel : Component
{
    /// <summary>How far the picture reaches beyond the own rectangle: left, top, right and bottom.</summary>
    public Vector4 Reach { get; set; }

    protected override void OnLateFrame() => Fit();

    protected override void OnStart() => Fit();

    private void Fit()
    {
        if (Layout.Parent is not LayoutTransform parent)
            return;

        // Seen from the pivot, how much room is there on each side, and how much of it does the picture fill?
        Vector2 below = Layout.Size * Layout.Pivot;
        Vector2 above = Layout.Size - below;
        Vector2 place = (parent.Size * parent.Pivot) + new Vector2(Layout.LocalPosition.X, Layout.LocalPosition.Y);
        Vector2 left = place / (below + new Vector2(Reach.X, Reach.W));
        Vector2 right = (parent.Size - place) / (above + new Vector2(Reach.Z, Reach.Y));
        Vector2 need = Vector2.Max(left, right);
        float scale = Math.Max(1, Math.Max(need.X, need.Y));
        if (Transform.LocalScale.X != scale)
            Transform.LocalScale = new Vector3(scale, scale, 1);
    }
}
