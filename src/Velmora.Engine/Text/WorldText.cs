using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Text.Glyphs;

namespace Velmora.Engine.Text;

/// <summary>Shows a text in the world. It hangs from its object: the object's place is the text's top-left corner.</summary>
public sealed class WorldText : Renderer
{
    /// <summary>As for sprites, so that a text and a picture of the same height match.</summary>
    public const float PixelsPerUnit = 100;

    private readonly TextLayout layout = new();
    private readonly TextMesh ink = new();
    private readonly Mesh mesh = new();

    public string Text { get; set; } = "";

    /// <summary>The height of the letters in pixels, a hundred to a unit.</summary>
    public float Size { get; set; } = 33;

    public FontWeight Weight { get; set; } = FontWeight.Regular;

    public override Rect Bounds
    {
        get
        {
            LayOut();
            return Text.Length == 0 ? default : new Rect(0, -layout.Size.Y / PixelsPerUnit, layout.Size.X / PixelsPerUnit, layout.Size.Y / PixelsPerUnit);
        }
    }

    protected internal override void Draw(DrawList list)
    {
        if (Text.Length == 0)
            return;

        LayOut();
        Matrix4x4 matrix = Matrix4x4.CreateScale(1 / PixelsPerUnit) * Transform.WorldMatrix;
        if (ink.Follow(layout, Vector2.Zero, Color, matrix * list.ToView))
        {
            mesh.Clear();
            ink.Build(mesh);
        }

        list.Items.Add(new DrawItem
        {
            Source = this,
            Mesh = mesh,
            Matrix = Matrix4x4.CreateTranslation(new Vector3(ink.Nudge, 0)) * matrix,
            Texture = ink.Texture,
            Material = Material,
        });
    }

    private void LayOut() => layout.Update(Text, new TextStyle { Size = Size, Weight = Weight, Wraps = false }, Vector2.Zero);
}
