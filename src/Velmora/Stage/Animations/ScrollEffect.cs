using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Stage.Layout;

namespace Velmora.Stage.Animations;

/// <summary>Lets a picture drift on without an end; the shader lets it begin anew at its edges.</summary>
internal sealed class ScrollEffect : StageAnimation
{
    private readonly Material material;
    private readonly Vector2 speed;
    private Vector2 offset;

    public ScrollEffect(Material material, CanvasData.Scroll scroll)
    {
        this.material = material;
        speed = new Vector2(scroll.speedx, scroll.speedy) / 1000;

        // Larger at one edge and smaller at none: lower, left, upper, right.
        material.Set("_Perspective", new Vector4(
            1 + Math.Min(scroll.perspy, 0),
            1 + Math.Min(scroll.perspx, 0),
            1 - Math.Max(scroll.perspy, 0),
            1 - Math.Max(scroll.perspx, 0)));
        material.Set("_Scale", new Vector4(1 / OrOne(scroll.scalex), 1 / OrOne(scroll.scaley), 0, 0));
    }

    public override bool Step(int milliseconds)
    {
        offset += speed * milliseconds;
        offset -= Vector2.Truncate(offset);
        material.Set("_Offset", new Vector4(offset, 0, 0));
        return true;
    }

    private static float OrOne(float value) => value == 0 ? 1 : value;
}
