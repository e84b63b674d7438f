namespace Velmora.Engine.Drawing.Frames;

/// <summary>
/// A canvas as the drawing sees it. It tells <see cref="SceneRenderer"/> when it comes and goes.
/// </summary>
internal interface ICanvasSource
{
    /// <summary>The camera in whose world the canvas lies; without one it lies on the view, over all cameras.</summary>
    Camera? Camera { get; }

    int Id { get; }

    /// <summary>Later ones are drawn over earlier ones.</summary>
    int Order { get; }

    /// <summary>How far away a canvas with a camera lies among the things of the world, as <see cref="Objects.Transform.Depth"/> has it.</summary>
    double Depth { get; }

    /// <summary>Adds what the canvas shows: in the camera's world, or in view pixels without one.</summary>
    void Draw(DrawList list);

    /// <summary>Adds only what goes on beside the view, where the window has another shape.</summary>
    void DrawBeside(DrawList list);
}
