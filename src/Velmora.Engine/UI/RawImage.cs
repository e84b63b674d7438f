using Velmora.Engine.Drawing;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI;

/// <summary>Shows a texture over its whole rectangle, for instance a picture that was downloaded.</summary>
public class RawImage : Graphic
{
    public Texture? Texture { get; set; }

    protected internal override Texture? Picture => Texture.Alive();
}
