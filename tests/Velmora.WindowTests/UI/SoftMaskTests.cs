/*
 * Renders black content in a scroll view over a white camera and reads two pixels back, so the
 * mask is judged by what the window shows. The scene has to be built before Step, which takes the
 * picture of the last of its frames.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Controls;
using Velmora.UI.Framework.Widgets.Lists;

namespace Velmora.WindowTests.UI;

public sealed class SoftMaskTests : WindowTest
{
    [WindowFact]
    public void A_list_fades_towards_its_lower_edge_on_any_ground()
    {
        new SceneObject("camera").AddComponent<Camera>().ClearColor = Color.White;
        var canvas = new SceneObject("canvas", isLayout: true);
        canvas.AddComponent<Canvas>();
        ScrollView view = new SceneObject("window", canvas, isLayout: true).AddComponent<ScrollView>();
        view.Layout.Size = new Vector2(200, 200);
        Image content = new SceneObject("content", view.SceneObject, isLayout: true).AddComponent<Image>();
        content.Layout.Size = new Vector2(200, 200);
        content.Color = Color.Black;
        view.Content = content.Layout;
        VerticalSoftMaskScrollRect.Create(view, edgePixels: 100);
        Step(3);

        // The window lies from 100 to 300; its lower half is the band.
        AssertPixel(Color.Black, 150, 250);
        // Half way up the band, which runs from 100 to 200: black at half strength over white
        // gives 0.5.
        AssertPixel(new Color(0.5f, 0.5f, 0.5f), 150, 150);
    }
}
