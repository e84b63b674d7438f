using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>Shows what lies below its object only where the graphic on the object is opaque.</summary>
public sealed class PictureMask : Component
{
    private readonly DrawMask mask = new();

    /// <summary>Off, the graphic itself is not to be seen and only gives the shape.</summary>
    public bool ShowsPicture { get; set; } = true;

    internal DrawMask Make(DrawItem picture)
    {
        // A fade of the whole already colours what is seen through the mask.
        mask.Shape = picture with { Color = Color.White };
        return mask;
    }
}
