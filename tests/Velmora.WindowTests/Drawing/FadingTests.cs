using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;

namespace Velmora.WindowTests.Drawing;

public sealed class FadingTests : WindowTest
{
    [WindowFact]
    public void A_thing_of_several_parts_fades_as_one()
    {
        Camera camera = new SceneObject("camera").AddComponent<Camera>();
        camera.HalfHeight = 200;
        camera.ClearColor = Color.White;
        new SceneObject("figure").AddComponent<Figure>().Color = Color.White.WithAlpha(0.5f);
        Step();

        // The red part lies behind the blue one and does not shine through it.
        AssertPixel(new Color(1, 0.5f, 0.5f), 110, 200);
        AssertPixel(new Color(0.5f, 0.5f, 1), 150, 200);
        AssertPixel(Color.White, 50, 200);
    }

    private sealed class Figure : Renderer
    {
        private readonly Mesh mesh = new();

        public Figure()
        {
            mesh.AddQuad(new Rect(-50, -50, 100, 100), Rect.Unit, new Color(1, 0, 0));
            mesh.AddQuad(new Rect(-20, -80, 100, 160), Rect.Unit, new Color(0, 0, 1));
        }

        public override Rect Bounds => new(-50, -80, 130, 160);

        protected internal override void Draw(DrawList list) => list.Items.Add(new DrawItem
        {
            Mesh = mesh,
            Matrix = Transform.WorldMatrix,
            Color = Color,
            FadesAsOne = true,
        });
    }
}
