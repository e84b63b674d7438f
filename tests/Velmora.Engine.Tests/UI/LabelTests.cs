/*
 * Checks how a label lays out its text, as seen in the drawn mesh, in its rectangle and in the
 * width it asks for. Each test places a label on a canvas, changes it and reads the result. Only
 * the test of the mesh runs a frame, since the backend has no draw item to show before one.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Text;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Layout;

namespace Velmora.Engine.Tests.UI;

public sealed class LabelTests : CanvasTest
{
    [Fact]
    public void Letters_lie_inside_the_rectangle_and_on_whole_pixels()
    {
        Label label = Place<Label>("label", new Rect(100.3f, 50.6f, 300, 60));
        label.Text = "Mira";
        label.Vertical = VerticalAlignment.Bottom;

        Step();

        DrawItem item = Assert.Single(Backend.LastFrame!.Items);
        // Four letters with four corners each.
        Assert.Equal(4 * 4, item.Mesh.Vertices.Count);
        Assert.All(item.Mesh.Vertices, corner =>
        {
            Vector3 pixel = Vector3.Transform(corner.Position, item.Matrix);
            // A line is 46 high, so at the bottom it reaches up to 50.6 + 46 = 96.6, well below
            // the upper edge at 110.6.
            Assert.InRange(pixel.X, 99, 250);
            Assert.InRange(pixel.Y, 49, 97);
            Assert.Equal(MathF.Round(pixel.X), pixel.X, 0.01f);
            Assert.Equal(MathF.Round(pixel.Y), pixel.Y, 0.01f);
        });
    }

    [Fact]
    public void A_fitted_rectangle_grows_with_its_text_in_the_same_call()
    {
        Label label = Place<Label>("label", new Rect(0, 0, 200, 10));
        label.SceneObject.AddComponent<ContentFitter>().FitsHeight = true;
        label.Text = "one line";
        float line = label.Layout.Size.Y;

        label.Text = "a text that needs more lines than one";

        Assert.Equal(46, line, 0.1f);
        // No frame runs between the new text and this reading. Three lines give 138, four give
        // 184.
        Assert.Equal(label.Letters.Lines.Length * line, label.Layout.Size.Y, 0.1f);
        Assert.InRange(label.Letters.Lines.Length, 3, 4);
    }

    [Fact]
    public void A_name_plate_gets_the_width_that_its_name_asks_for()
    {
        Label label = Place<Label>("label", new Rect(0, 0, 10, 46));
        label.Text = "Orrin";
        float bare = label.PreferredWidth;

        label.Text = "Orrin     ";

        // Blanks at the end count towards the width, here with more than 30 for five of them.
        Assert.True(label.PreferredWidth > bare + 30);
        label.Wraps = false;
        Assert.Equal(1, label.Letters.Lines.Length);
    }
}
