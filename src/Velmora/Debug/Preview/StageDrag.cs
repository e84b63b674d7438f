using System.Numerics;
using Velmora.Stage;

namespace Velmora.Debug.Preview;

/// <summary>An author moves with the mouse what stands on the stage, or the camera that looks at it.</summary>
internal sealed class StageDrag
{
    private const string Background = "background";
    private const float SmallestView = 0.1f;
    private const float LargestView = 10;

    private Hold? hold;

    /// <summary>Whether an object was moved.</summary>
    public bool HasMoved { get; set; }

    private static Vector2 Pointer => CanvasManager.ScreenToCanvas(Input.PointerPosition.X, Input.PointerPosition.Y);

    public void Update()
    {
        if (Input.WasButtonPressed(0))
            hold = Take();

        if (hold is { Name: { } name })
            MoveObject(name, hold);

        if (EditorPreviewRunner.cameraEditing)
            MoveCamera();

        if (Input.WasButtonReleased(0))
            hold = null;
    }

    public void LetGo() => hold = null;

    private static Hold? Take()
    {
        if (EditorPreviewRunner.objectEditing && CanvasManager.HitTest(countsFigures: true) is { } name && name != Background)
        {
            CanvasManager.ObjectPosScale place = CanvasManager.GetObjectPosScale(name);
            return new Hold(name, Pointer, place.Pos, place.Scale);
        }

        return EditorPreviewRunner.cameraEditing ? new Hold(null, Pointer, CanvasManager.CameraPos, CanvasManager.CameraScale) : null;
    }

    /// <summary>With Shift the object grows or shrinks in its place.</summary>
    private void MoveObject(string name, Hold held)
    {
        Vector2 way = (Pointer - held.Start) / CanvasManager.CameraScale;
        (Vector2 position, float scale) = EditorInteractManager.ShiftButton
            ? (held.Position, held.Scale + ((way.X + way.Y) * 0.01f))
            : (held.Position + way, held.Scale);
        CanvasManager.SetPos(name, position.X, position.Y, scale);
        if (!Input.WasButtonReleased(0))
            return;

        EditorInteractManager.OnPreviewUpdatePosScale(name, position, scale);
        HasMoved = true;
    }

    private void MoveCamera()
    {
        bool hasChanged = false;
        if (hold is { Name: null })
        {
            CanvasManager.CameraPos = hold.Position - (Pointer - hold.Start);
            hasChanged = Input.WasButtonReleased(0);
        }

        if (Input.Wheel.Y is not 0 and var turn)
        {
            // The point under the pointer stays where it is.
            float old = CanvasManager.CameraScale;
            float scale = Math.Clamp(old + (turn * old * 0.25f), SmallestView, LargestView);
            CanvasManager.CameraPos += (Pointer + CanvasManager.CameraPos) / old * (scale - old);
            CanvasManager.CameraScale = scale;
            hasChanged = true;
        }

        if (hasChanged)
            EditorInteractManager.OnPreviewUpdateCamPosScale(CanvasManager.CameraPos / CanvasManager.CameraScale, CanvasManager.CameraScale);
    }

    /// <summary>What the author has taken hold of, the camera where it has no name, and how all stood then.</summary>
    private sealed record Hold(string? Name, Vector2 Start, Vector2 Position, float Scale);
}
