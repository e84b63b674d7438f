using Velmora.Engine.Drawing.Frames;

namespace Velmora.Engine.Drawing.Effects;

public enum OverlayBlend
{
    /// <summary>The overlay hides what is below.</summary>
    Cover,

    /// <summary>The overlay darkens what is below.</summary>
    Multiply,
}

/// <summary>Lays a picture, or a plain colour, over the whole picture of a camera.</summary>
public sealed class OverlayEffect() : CameraEffect("Overlay")
{
    public Texture? Picture { get; set; }

    /// <summary>Tints the overlay; its alpha says how strong it is.</summary>
    public Color Color { get; set; } = Color.White;

    public OverlayBlend Blend { get; set; }

    protected internal override void AddSteps(List<ScreenStep> steps)
    {
        Material.Set("Cover", Picture);
        Material.Set("CoverColor", Color.ToVector());
        Material.Set("Multiply", Blend is OverlayBlend.Multiply ? 1 : 0);
        base.AddSteps(steps);
    }
}
