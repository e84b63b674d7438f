using Velmora.Engine.Drawing;
using Velmora.Engine.UI;

namespace Velmora.Engine.Tests.UI;

public sealed class ImageTests : CanvasTest
{
    private readonly Sprite sliced = new(Texture.FromPixels("shape", 40, 40, new byte[40 * 40 * 4])!)
    {
        PixelsPerUnit = 2,
        Border = new Border(10, 10, 10, 10),
    };

    [Fact]
    public void Borders_keep_their_size_until_they_no_longer_fit()
    {
        Image image = Place<Image>("image", new Rect(0, 0, 100, 8));
        image.Sprite = sliced;

        Vertex[] vertices = Draw();
        Assert.Equal([0, 5, 95, 100], vertices.Select(vertex => vertex.Position.X).Distinct().Order());
        Assert.Equal([0, 0.25f, 0.75f, 1], vertices.Select(vertex => vertex.Uv.X).Distinct().Order());
        Assert.Equal([0, 4, 8], vertices.Select(vertex => vertex.Position.Y).Distinct().Order());
    }

    [Fact]
    public void A_straight_filling_cuts_the_picture()
    {
        Image image = Place<Image>("image", new Rect(0, 0, 100, 100));
        image.Sprite = sliced;
        image.Fill = ImageFill.Straight;
        image.FillOrigin = Side.Right;
        image.FillAmount = 0.5f;

        Vertex[] vertices = Draw();
        Assert.Equal([50, 95, 100], vertices.Select(vertex => vertex.Position.X).Distinct().Order());
        Assert.Equal(0.5f, vertices.Min(vertex => vertex.Uv.X));

        image.FillAmount = -1;
        Step();
        Assert.Empty(Backend.LastFrame!.Items);
    }

    [Theory]
    [InlineData(true, 0.25f, "50,50 50,0 0,0 0,50")]
    [InlineData(false, 0.5f, "50,50 50,0 100,0 100,100 50,100")]
    [InlineData(false, 1, "50,50 50,0 100,0 100,100 0,100 0,0 50,0")]
    public void A_radial_filling_turns_from_its_origin(bool clockwise, float amount, string corners)
    {
        Image image = Place<Image>("image", new Rect(0, 0, 100, 100));
        image.Fill = ImageFill.Radial;
        image.FillOrigin = Side.Bottom;
        image.FillsClockwise = clockwise;
        image.FillAmount = amount;

        Assert.Equal(corners, string.Join(' ', Draw().Select(vertex => $"{MathF.Abs(MathF.Round(vertex.Position.X))},{MathF.Abs(MathF.Round(vertex.Position.Y))}")));
    }

    private Vertex[] Draw()
    {
        Step();
        return [.. Assert.Single(Backend.LastFrame!.Items).Mesh.Vertices];
    }
}
