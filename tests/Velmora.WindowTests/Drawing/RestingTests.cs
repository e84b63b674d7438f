/*
 * Checks that the window shows a frame only if something in it has changed. One scene holds a
 * sprite, a masked shape and a solid, and each entry of a table changes one thing about them, the
 * cameras or the window. After every change CountShown must find new frames at first and none
 * later, so a failure names either a missed change or a window that never rests.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Effects;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Drawing.Solids;

namespace Velmora.WindowTests.Drawing;

public sealed class RestingTests : WindowTest
{
    [WindowFact]
    public void Only_frames_that_look_new_are_shown()
    {
        Camera camera = new SceneObject("camera").AddComponent<Camera>();
        SpriteRenderer picture = new SceneObject("picture").AddComponent<SpriteRenderer>();
        MaskedShape masked = new SceneObject("shape").AddComponent<MaskedShape>();
        Texture texture = Texture.Create("texture", 4, 4);
        Texture rule = Texture.Create("rule", 4, 4);
        picture.Sprite = new Sprite(texture);
        // This texture is reached only through the material, so writing to it later tests another
        // path than writing to the sprite's own texture.
        picture.OwnMaterial.Set("_HeightTex", rule);
        byte[] pixel = [255, 0, 0, 255];
        new SceneObject("solid camera").AddComponent<Camera>().FieldOfView = 30;
        SolidRenderer solid = new SceneObject("solid").AddComponent<SolidRenderer>();
        solid.Materials = [Material.Sprite];
        solid.Mesh = MakeTriangle();

        // Nothing is undone between the entries, so their order matters: the texture is written
        // and filtered before it is destroyed, and the effect is added before its value is set.
        Dictionary<string, Action> changes = new()
        {
            ["a move"] = () => picture.Transform.LocalPosition = Vector3.UnitX,
            ["a colour"] = () => picture.Color = Color.Black,
            ["a value of a material"] = () => picture.OwnMaterial.Set("_OffsetRG", 1),
            ["a way of mixing"] = () => picture.OwnMaterial.Blend = Blend.Add,
            ["a written texture"] = () => texture.Write(1, 1, 1, 1, pixel),
            ["a written texture of a material"] = () => rule.Write(1, 1, 1, 1, pixel),
            ["another solid"] = () => solid.Mesh = MakeTriangle(),
            ["a filter"] = () => texture.Filter = TextureFilter.Sharp,
            ["a lost texture"] = texture.Destroy,
            ["a background"] = () => camera.ClearColor = Color.White,
            ["an effect"] = () => camera.SceneObject.AddComponent<SepiaEffect>(),
            ["a value of an effect"] = () => camera.SceneObject.GetComponent<SepiaEffect>()!.Material.Set("level", 1),
            ["a mask"] = () => masked.Mask.Shape = masked.Mask.Shape with { Matrix = Matrix4x4.CreateScale(0.5f) },
            ["a size of the window"] = () => Raylib_cs.Raylib.SetWindowSize(310, 400),
        };
        // The first frames of a scene are new in any case, so this count is dropped and the next
        // must be zero.
        CountShown(10);
        Assert.Equal(0, CountShown(10));
        foreach ((string what, Action change) in changes)
        {
            change();
            Assert.True(CountShown(10) > 0, $"The window does not show {what}.");
            Assert.True(CountShown(10) == 0, $"The window does not come to rest after {what}.");
        }
    }

    /// <summary>
    /// Two calls give equal contents, so replacing the mesh by another object has to be enough to
    /// count as a change.
    /// </summary>
    private static SolidMesh MakeTriangle() => new() { Vertices = new SolidVertex[3], Parts = [[0, 1, 2]] };

    /// <summary>A square seen through a smaller one.</summary>
    private sealed class MaskedShape : Renderer
    {
        /// <summary>
        /// Serves as both the square and its mask; only the matrices differ. The mask starts with a
        /// side of 1.4 and is later cut to 1 inside the same DrawMask object.
        /// </summary>
        private readonly Mesh mesh = new();

        public MaskedShape()
        {
            mesh.AddQuad(new Rect(-1, -1, 2, 2), Rect.Unit, Color.White);
            Mask.Shape = new DrawItem { Mesh = mesh, Matrix = Matrix4x4.CreateScale(0.7f) };
        }

        public DrawMask Mask { get; } = new();

        public override Rect Bounds => new(-1, -1, 2, 2);

        protected internal override void Draw(DrawList list) =>
            list.Items.Add(new DrawItem { Mesh = mesh, Matrix = Matrix4x4.Identity, Mask = Mask });
    }
}
