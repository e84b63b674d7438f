/*
 * Checks what appears in the strips beside the view. The window is 600 wide and the view 300, so
 * the view takes the pixels from 150 to 450 and the picture covers both. Cover lays a canvas of
 * one colour before the camera, and FillsWindow decides whether it goes on into the strips.
 */
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.WindowTests.Drawing;

/// <summary>A view of 300 × 400 in the middle of its window.</summary>
public sealed class WindowSideTests() : WindowTest(600, 400)
{
    [WindowFact]
    public void The_scene_goes_on_beside_the_view_and_the_interface_does_not()
    {
        Camera camera = new SceneObject("camera").AddComponent<Camera>();
        Cover(camera, "scene", Color.Hex(0x0000FFFF)).FillsWindow = true;
        Cover(camera, "interface", Color.Hex(0xFF0000FF));
        Step(3);

        AssertPixel(Color.Hex(0xFF0000FF), 300, 200);
        foreach (int x in (int[])[20, 140, 460, 580])
        {
            Color beside = Picture[x, 200];
            // The blue of the scene must arrive there dimmer than its full value, and without any
            // red of the interface.
            Assert.True(beside is { R: 0, G: 0, B: > 0.2f and < 0.95f }, $"At {x} the window shows {beside}.");
        }
    }

    [WindowFact]
    public void What_shades_the_scene_does_so_beside_the_view_too()
    {
        Camera camera = new SceneObject("camera").AddComponent<Camera>();
        Cover(camera, "scene", Color.Hex(0x0000FFFF)).FillsWindow = true;
        Graphic shade = Cover(camera, "interface", Color.Hex(0x00000080)).SceneObject.GetComponentBelow<Graphic>()!;
        Step(3);
        float bright = Picture[140, 200].B;

        shade.FillsWindow = true;
        Step(3);
        // Black with an alpha of 128 / 255 lets about half of the light through.
        Assert.Equal(bright / 2, Picture[140, 200].B, 0.02f);
    }

    private static Canvas Cover(Camera camera, string name, Color color)
    {
        Canvas canvas = new SceneObject(name, isLayout: true).AddComponent<Canvas>();
        canvas.Camera = camera;
        Graphic cover = new SceneObject("cover", canvas.SceneObject, isLayout: true).AddComponent<Graphic>();
        cover.Layout.Fill();
        cover.Color = color;
        return canvas;
    }
}
