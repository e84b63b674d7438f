using System.Numerics;
using Velmora.Engine.Drawing;

namespace Velmora.Stage.Layers;

/// <summary>
/// A layer of the stage: all that hangs below its root is drawn by one of the stage's cameras. Inside, lengths are canvas
/// units from the bottom-left corner of the canvas, whose height fills the camera's view.
/// </summary>
internal sealed class RuntimeLayer
{
    private const int LayerWithoutCamera = 1;

    public RuntimeLayer(string name, string? cameraName, SceneObject stage)
    {
        Name = name;
        Camera = CameraManager.FindInstance()?.GetCamera(cameraName switch
        {
            "background" => CameraManager.CameraType.BACKGROUND,
            "character" => CameraManager.CameraType.CHARACTER,
            _ => CameraManager.CameraType.FOREGROUND,
        });

        Root = stage.CreateChild($"layer<{name}>");
        Root.Layer = Camera?.SceneObject.Layer ?? LayerWithoutCamera;
        FitToCamera();
    }

    public string Name { get; }

    public Camera? Camera { get; }

    public SceneObject Root { get; }

    /// <summary>Brings the layer to the size at which the canvas fills the camera's view.</summary>
    public void FitToCamera()
    {
        if (Camera is null || CanvasManager.Height == 0)
            return;

        float unit = 2 * Camera.HalfHeight / CanvasManager.Height;
        Transform place = Root.Transform;
        place.LocalScale = new Vector3(unit, unit, 1);
        place.LocalPosition = new Vector3(-0.5f * unit * CanvasManager.Width, -0.5f * unit * CanvasManager.Height, place.LocalPosition.Z);
    }

    public void SetDepth(float depth) => Root.Transform.LocalPosition = Root.Transform.LocalPosition with { Z = depth };
}
