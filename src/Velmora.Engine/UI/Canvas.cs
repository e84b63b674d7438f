using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>
/// Shows the graphics on its object and below it, later ones over earlier ones. Its rectangle fills the view; one canvas
/// inside another is an ordinary rectangle that is drawn in an order of its own.
/// </summary>
public sealed class Canvas : Component, ICanvasSource
{
    /// <summary>How far in front of its camera a canvas lies, in units of the world.</summary>
    private const float CameraDistance = 100;

    private static readonly List<Canvas> Shown = [];

    private Camera? camera;

    static Canvas() => GameLoop.Resetting += Shown.Clear;

    /// <summary>Later canvases are drawn over earlier ones.</summary>
    public int Order { get; set; }

    /// <summary>
    /// The camera that draws the canvas, which then lies in that camera's world and fills its view. Without one the canvas
    /// lies over all cameras, and its world is the view in pixels from the bottom-left.
    /// </summary>
    public Camera? Camera
    {
        get => Outer is { } outer ? outer.Camera : camera.Alive();
        set
        {
            camera = value;
            if (IsOn)
                Fit();
        }
    }

    /// <summary>On a canvas with a camera: what it shows goes on beside the view, blurred and dimmed, where the window has another shape.</summary>
    public bool FillsWindow { get; set; }

    double ICanvasSource.Depth => Transform.Depth;

    /// <summary>From the canvas's world to view pixels, counted from the bottom-left.</summary>
    internal Matrix4x4 ToView => Camera?.ToView ?? Matrix4x4.Identity;

    /// <summary>Larger for what is drawn later.</summary>
    private (bool IsOnTop, float? CameraDepth, int? CameraId, int Order, int Id) Rank =>
        (Camera is null, Camera?.Depth, Camera?.Id, Order, Id);

    private Canvas? Outer => SceneObject.Parent?.GetComponentInParents<Canvas>();

    void ICanvasSource.Draw(DrawList list) => CanvasWalk.Draw(this, list);

    void ICanvasSource.DrawBeside(DrawList list) => CanvasWalk.Draw(this, list, isBeside: !FillsWindow);

    /// <summary>Brings all canvases in step with their views.</summary>
    internal static void FitAll()
    {
        foreach (Canvas canvas in Shown)
            canvas.Fit();
    }

    /// <summary>Adds all graphics under a point of the view, those in front last.</summary>
    internal static void CollectHits(Vector2 point, List<Graphic> hits)
    {
        Shown.Sort(static (a, b) => a.Rank.CompareTo(b.Rank));
        foreach (Canvas canvas in Shown)
        {
            // What a camera draws to a texture is not under the pointer, wherever that texture shows.
            if (canvas.Camera is null or { IsOn: true, Target: null })
                CanvasWalk.CollectHits(canvas, point, hits);
        }
    }

    internal void Fit()
    {
        if (Outer is not null)
        {
            Layout.SetRootSize(null);
            return;
        }

        Vector2 view = Camera?.PictureSize ?? Screen.Size;
        float scale = SceneObject.GetComponent<CanvasScaler>() is { Enabled: true } scaler ? scaler.GetScale(view) : 1;
        Layout.SetRootSize(view / scale);
        Layout.WorldPlace = Camera is null
            ? new WorldPlace(new Vector3(view * Layout.Pivot, 0), Quaternion.Identity, new Vector3(scale))
            : PlaceBefore(Camera, scale * Camera.ViewSize.Y / view.Y);
    }

    protected override void OnEnabled()
    {
        Shown.Add(this);
        SceneRenderer.Add(this);
        Fit();
    }

    protected override void OnDisabled()
    {
        Shown.Remove(this);
        SceneRenderer.Remove(this);
    }

    private WorldPlace PlaceBefore(Camera viewer, float scale)
    {
        var center = new Vector3((Layout.Pivot - new Vector2(0.5f)) * viewer.ViewSize, CameraDistance);
        Quaternion rotation = viewer.Transform.Rotation;
        return new WorldPlace(viewer.Transform.Position + Vector3.Transform(center, rotation), rotation, new Vector3(scale));
    }
}
