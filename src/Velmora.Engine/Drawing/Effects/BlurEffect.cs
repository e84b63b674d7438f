using System.Numerics;
using Velmora.Engine.Drawing.Frames;

namespace Velmora.Engine.Drawing.Effects;

/// <summary>Blurs a camera's picture, equally strong at every size of the window.</summary>
public sealed class BlurEffect() : CameraEffect("Blur")
{
    private readonly Material copy = new("Sprite");
    private readonly Material upward = new("Blur");

    /// <summary>How far a point spreads, as part of the picture's height.</summary>
    public float Radius { get; set; } = 0.015f;

    protected internal override void AddSteps(List<ScreenStep> steps)
    {
        // The outermost of a step's looks lies about three units away.
        float unit = Radius / 3;
        Material.Set("Step", new Vector4(unit * Screen.Height / Math.Max(Screen.Width, 1), 0, 0, 0));
        upward.Set("Step", new Vector4(0, unit, 0, 0));

        // Between looks that lie further apart than pixels, stripes would show. Made smaller by halves, the picture loses
        // nothing on the way.
        float scale = 1;
        while (unit * Screen.Height * scale > 1.2f)
            steps.Add(new ScreenStep(copy, scale /= 2));

        steps.Add(new ScreenStep(Material, scale));
        steps.Add(new ScreenStep(upward, scale));
        steps.Add(new ScreenStep(copy));
    }
}
