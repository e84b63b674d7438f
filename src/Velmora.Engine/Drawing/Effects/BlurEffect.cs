using System.Numerics;

namespace Velmora.Engine.Drawing.Effects;

/// <summary>Blurs a camera's picture, equally strong at every size of the window.</summary>
public sealed class BlurEffect() : CameraEffect("Blur")
{
    /// <summary>A blurred picture needs few pixels.</summary>
    private const float Scale = 0.25f;

    private readonly Material up = new("Blur");

    /// <summary>How far a point spreads, as part of the picture's height.</summary>
    public float Radius { get; set; } = 0.01f;

    protected internal override void AddSteps(List<ScreenStep> steps)
    {
        // The outermost of a step's looks lies about three units away.
        float unit = Radius / 3;
        Material.Set("Step", new Vector4(unit * Screen.Height / Math.Max(Screen.Width, 1), 0, 0, 0));
        up.Set("Step", new Vector4(0, unit, 0, 0));
        steps.Add(new ScreenStep(Material, Scale));
        steps.Add(new ScreenStep(up, Scale));
    }
}
