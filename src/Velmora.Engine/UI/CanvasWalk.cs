using System.Numerics;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>Goes through a canvas in the order in which it is drawn.</summary>
internal static class CanvasWalk
{
    /// <param name="canvas">The canvas.</param>
    /// <param name="list">Gets what there is to draw.</param>
    /// <param name="isBeside">Only graphics count that go on beside the view by themselves.</param>
    public static void Draw(Canvas canvas, DrawList list, bool isBeside = false) =>
        Draw(canvas.SceneObject, CanvasState.At(canvas), list, isBeside);

    public static void CollectHits(Canvas canvas, Vector2 point, List<Graphic> hits) =>
        CollectHits(canvas.SceneObject, CanvasState.At(canvas), point, hits);

    private static void Draw(SceneObject node, in CanvasState outer, DrawList list, bool isBeside)
    {
        if (!node.IsActiveInTree || outer.Enter(node) is not { } state)
            return;

        // A card would still show a line of pixels where the edges of an empty clip lie between two of them.
        if (state.Clip is { Width: <= 0 } or { Height: <= 0 })
            return;

        DrawMask? mask = state.Mask;
        for (int i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is Graphic { IsOn: true } graphic && (graphic.FillsWindow || !isBeside) && graphic.MakeItem(state) is { } item)
                mask = Draw(item, node.GetComponent<PictureMask>(), list) ?? mask;
        }

        foreach (SceneObject child in node.ChildList)
            Draw(child, state with { Mask = mask }, list, isBeside);
    }

    /// <summary>Draws a graphic; the answer is the mask that it makes for what lies below it.</summary>
    private static DrawMask? Draw(in DrawItem item, PictureMask? mask, DrawList list)
    {
        if (mask is not { IsOn: true })
        {
            list.Items.Add(item);
            return null;
        }

        if (mask.ShowsPicture)
            list.Items.Add(item);

        return mask.Make(item);
    }

    private static void CollectHits(SceneObject node, in CanvasState outer, Vector2 point, List<Graphic> hits)
    {
        if (!node.IsActiveInTree || node.IsDestroyed || outer.Enter(node) is not { } state)
            return;

        for (int i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is Graphic { IsOn: true } graphic && graphic.IsHit(point, state))
                hits.Add(graphic);
        }

        foreach (SceneObject child in node.ChildList)
            CollectHits(child, state, point, hits);
    }
}
