using Velmora.Engine.Drawing.Frames;

namespace Velmora.Engine.Drawing;

/// <summary>Shows a sprite in the world.</summary>
public sealed class SpriteRenderer : Renderer
{
    public Sprite? Sprite { get; set; }

    public override Rect Bounds => Sprite?.Bounds ?? default;

    protected internal override void Draw(DrawList list)
    {
        if (Sprite is null)
            return;

        list.Items.Add(new DrawItem
        {
            Source = this,
            Mesh = Sprite.Mesh,
            Matrix = Transform.WorldMatrix,
            Texture = Sprite.Texture,
            Material = Material,
            Color = Color,
        });
    }
}
