/*
 * Checks that a WorldText knows its bounds without waiting for a frame, and that a camera draws
 * its letters inside those bounds. The first test reads the bounds right after each change; the
 * second steps one frame and compares the item drawn with them.
 */
using Velmora.Engine.Drawing;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Text;

namespace Velmora.Engine.Tests.Text;

public sealed class WorldTextTests : EngineTest
{
    [Fact]
    public void Its_bounds_are_known_at_once_and_hang_from_its_place()
    {
        WorldText text = Make<WorldText>();
        Assert.Equal(default, text.Bounds);

        text.Text = "Mira";
        text.Size = 50;
        Rect small = text.WorldBounds;
        text.Text = "Mira\nand Orrin";

        // Size 50 makes half a unit, so one line is 0.5 × 1.395 = 0.6975 high. Its top lies at the
        // object's place, and a second line doubles the height.
        Assert.Equal(0.5f * 1.395f, small.Height, 0.001f);
        Assert.Equal(0, small.Max.Y, 0.001f);
        Assert.Equal(2 * small.Height, text.WorldBounds.Height, 0.001f);
        Assert.True(text.WorldBounds.Width > small.Width);
    }

    [Fact]
    public void It_is_drawn_by_a_camera_where_its_bounds_are()
    {
        Make<Camera>("camera");
        WorldText text = Make<WorldText>("text");
        text.Text = "Mira";

        Step();

        DrawItem item = Assert.Single(Backend.LastFrame!.Items);
        Assert.Same(text, item.Source);
        Assert.Equal(4 * 4, item.Mesh.Vertices.Count);
        Rect bounds = text.WorldBounds;
        // The corners are relative to the item, so its matrix must bring them into the world
        // before they can be compared with the bounds.
        Assert.All(item.Mesh.Vertices, corner =>
            Assert.True(bounds.Contains(System.Numerics.Vector2.Transform(new(corner.Position.X, corner.Position.Y), item.Matrix))));
    }
}
