using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Drawing.Effects;

/// <summary>
/// Treats the picture of the camera on the same object while it is on. Several effects act in the order of the components.
/// </summary>
public abstract class CameraEffect(string shader) : Component
{
    /// <summary>What the picture is drawn through.</summary>
    public Material Material { get; } = new(shader);

    /// <summary>Adds the steps that make the effect; one with the material unless said otherwise.</summary>
    protected internal virtual void AddSteps(List<ScreenStep> steps) => steps.Add(new ScreenStep(Material));
}
