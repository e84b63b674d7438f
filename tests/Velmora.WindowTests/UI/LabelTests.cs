/*
 * Checks that text is drawn on whole pixels. The same label is drawn twice, the second time moved
 * by less than half a pixel each way, and both pictures must agree byte for byte.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.WindowTests.UI;

public sealed class LabelTests : WindowTest
{
    [WindowFact]
    public void A_text_is_as_sharp_between_two_pixels_as_on_one()
    {
        new SceneObject("camera").AddComponent<Camera>().ClearColor = Color.White;
        var canvas = new SceneObject("canvas", isLayout: true);
        canvas.AddComponent<Canvas>();
        Label label = new SceneObject("label", canvas, isLayout: true).AddComponent<Label>();
        label.Layout.Size = new Vector2(250, 60);
        label.Text = "lll 灯台";
        label.Color = Color.Black;
        Step();
        // Copied, because the next Step draws the picture to compare with.
        byte[] expected = [.. Picture.Pixels];

        label.Layout.AnchoredPosition = new Vector2(0.3f, -0.4f);
        Step();

        Assert.Equal(expected, Picture.Pixels);
        // Two empty pictures would be equal too; full black proves that strokes were drawn and not
        // blurred to grey.
        Assert.Contains(Color.Black, AllPixels());
    }

    private IEnumerable<Color> AllPixels() =>
        from y in Enumerable.Range(0, Picture.Height)
        from x in Enumerable.Range(0, Picture.Width)
        select Picture[x, y];
}
