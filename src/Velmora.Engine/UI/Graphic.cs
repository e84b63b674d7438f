using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;
using Velmora.Engine.Platform;

namespace Velmora.Engine.UI;

/// <summary>Something to be seen on a canvas; on its own, the rectangle in one colour. Its triangles are kept until something changes.</summary>
public class Graphic : Component
{
    private readonly Mesh mesh = new();
    private Rect builtFor;
    private bool isMeshOld = true;

    /// <summary>Colours the triangles as they are made.</summary>
    public Color Color
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            MeshChanged();
        }
    } = Color.White;

    /// <summary>What the triangles are drawn with; none for the usual way.</summary>
    public Material? Material { get; set; }

    /// <summary>Off, taps pass through. An invisible graphic takes them like any other.</summary>
    public bool TakesHits { get; set; } = true;

    /// <summary>On a canvas with a camera: also beside the view it lies over the scene, where the window has another shape.</summary>
    public bool FillsWindow { get; set; }

    /// <summary>What a control colours its graphic with; it multiplies whatever the triangles show.</summary>
    internal Color Tint { get; set; } = Color.White;

    /// <summary>Has the triangles made anew before they are drawn next.</summary>
    public void MeshChanged() => isMeshOld = true;

    /// <summary>What there is to draw; none while nothing is to be seen.</summary>
    internal DrawItem? MakeItem(in CanvasState state)
    {
        Matrix4x4 matrix = Transform.WorldMatrix;
        if (state.Shift is { } shift)
            matrix *= shift;

        UpdateMesh(ref matrix, state.ToView);
        Color color = Tint with { A = Tint.A * state.Alpha };
        if (mesh.Indices.Count == 0 || color.A <= 0)
            return null;

        return new DrawItem
        {
            Source = this,
            Mesh = mesh,
            Matrix = matrix,
            Texture = Picture,
            Material = Material,
            Color = color,
            Clip = state.Clip,
            Mask = state.Mask,
        };
    }

    internal bool IsHit(Vector2 point, in CanvasState state) =>
        TakesHits
        && state.TakesInput
        && state.Clip?.Contains(point) != false
        && Layout.ScreenToLocal(point, state.ToView) is { } local
        && Layout.Rect.Contains(local);

    /// <summary>The texture on the triangles, if any.</summary>
    protected internal virtual Texture? Picture => null;

    /// <summary>
    /// Called each frame before the triangles are drawn, so that they can follow the size at which they show, and move a
    /// little to meet its pixels.
    /// </summary>
    protected virtual void Prepare(ref Matrix4x4 matrix, in Matrix4x4 toView)
    {
    }

    /// <summary>Fills an empty mesh, in the space of the own rectangle.</summary>
    protected virtual void BuildMesh(Mesh mesh) => mesh.AddQuad(Layout.Rect, Rect.Unit, Color);

    private void UpdateMesh(ref Matrix4x4 matrix, in Matrix4x4 toView)
    {
        try
        {
            Prepare(ref matrix, toView);
            if (!isMeshOld && builtFor == Layout.Rect)
                return;

            // Marked first: a mesh that cannot be built fails once, not every frame.
            isMeshOld = false;
            builtFor = Layout.Rect;
            mesh.Clear();
            BuildMesh(mesh);
            for (int i = 0; i < SceneObject.Components.Count; i++)
            {
                if (SceneObject.Components[i] is MeshEffect { IsOn: true } effect)
                    effect.ChangeMesh(mesh);
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
