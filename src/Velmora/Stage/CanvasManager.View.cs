using System.Numerics;
using Velmora.Core.Util.Display;
using Velmora.Engine.Drawing;
using Velmora.Stage.Layers;

namespace Velmora.Stage;

// How the stage is seen, and what is seen at a point.
public sealed partial class CanvasManager
{
    /// <summary>Where the stage's camera looks, in canvas units from home.</summary>
    public static Vector2 CameraPos
    {
        get => -CameraRoot.Position;
        set => CameraRoot.Position = -value;
    }

    /// <summary>How large the camera shows the stage.</summary>
    public static float CameraScale
    {
        get => CameraRoot.Scale;
        set => CameraRoot.Scale = value;
    }

    /// <summary>Everything on the stage hangs below this place.</summary>
    internal static CameraLocation CameraRoot { get; private set; } = new();

    /// <summary>The name of the topmost object under the pointer.</summary>
    /// <param name="countsFigures">Whether figures of joints count, too, and texts anywhere in the room that they take.</param>
    /// <param name="among">The only objects that count; without them, all do.</param>
    public static string? HitTest(bool countsFigures = false, IReadOnlyCollection<string>? among = null)
    {
        Vector2 pointer = Input.PointerPosition;
        if (pointer.X < 0 || pointer.Y < 0 || pointer.X >= AspectModeTable.ScreenWidth || pointer.Y >= AspectModeTable.ScreenHeight)
            return null;

        foreach (RuntimeLayer layer in Enumerable.Reverse(Layers))
        {
            if (layer.Camera is null)
                continue;

            Vector3 point = layer.Camera.ToWorld(pointer);
            if (Objects.FindLast(found => among?.Contains(found.Name) != false && found.HitTest(layer.Name, point, countsFigures)) is { } hit)
                return hit.Name;
        }

        return null;
    }

    /// <summary>
    /// The part of the screen that an object takes; none while it has nothing to see or to tap. A picture without anything to see is an
    /// area to tap.
    /// </summary>
    public static Rect? FindArea(string name) => FindArea(name, isSeen: true) ?? FindArea(name, isSeen: false);

    /// <inheritdoc cref="FindArea(string)"/>
    /// <param name="name">The object.</param>
    /// <param name="isSeen">Whether only what shows counts.</param>
    public static Rect? FindArea(string name, bool isSeen)
    {
        Rect? area = null;
        foreach (RuntimeLayer layer in Layers.Where(layer => layer.Camera is not null))
        {
            foreach (Renderer part in FindObject(name)?.FindParts(layer.Name) ?? [])
            {
                // Some pictures are as large as the stage, and show something in a corner.
                Rect bounds = isSeen && part is SpriteRenderer { Sprite: { } sprite } ? sprite.VisibleBounds.Transform(part.Transform.WorldMatrix) : part.WorldBounds;
                if (part is SpriteRenderer && bounds.Size == Vector2.Zero)
                    continue;

                Vector2 min = layer.Camera!.ToScreen(new Vector3(bounds.Min, 0));
                Vector2 max = layer.Camera.ToScreen(new Vector3(bounds.Max, 0));
                area = area is { } known ? Rect.FromCorners(Vector2.Min(known.Min, min), Vector2.Max(known.Max, max)) : Rect.FromCorners(min, max);
            }
        }

        return area;
    }

    /// <summary>A point of the screen on the canvas, when the stage's camera is at home.</summary>
    public static Vector2 ScreenToCanvas(float x, float y)
    {
        if (Layers.Find(layer => layer.Camera is not null)?.Camera is not { } camera)
            return new Vector2(x, y);

        Vector3 point = camera.ToWorld(new Vector2(x, y));
        return (new Vector2(point.X, point.Y) * Height / (2 * camera.HalfHeight)) + (new Vector2(Width, Height) / 2);
    }
}
