using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;

namespace Velmora.Engine.Tests.Text;

public sealed class TextMeshTests : EngineTest
{
    private static readonly TextStyle Style = new() { Font = TestFonts.Family, Size = 33 };

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.731f)]
    [InlineData(1)]
    [InlineData(2)]
    public void Letters_stand_on_whole_pixels_at_every_size_of_the_view(float scale)
    {
        TextMesh mesh = Draw(LayOut("Lamps 灯台\nand rain"), scale, new Vector2(10.3f, 7.7f));

        Assert.All(mesh.Mesh.Vertices, corner =>
        {
            var pixel = new Vector2(corner.Position.X, corner.Position.Y) * scale;
            Assert.Equal(MathF.Round(pixel.X), pixel.X, 0.01f);
            Assert.Equal(MathF.Round(pixel.Y), pixel.Y, 0.01f);
        });
    }

    [Fact]
    public void Every_letter_finds_its_own_ink()
    {
        TextLayout layout = LayOut("Lm.");
        var mesh = new TextMesh();
        Texture texture = mesh.Update(layout, default, Color.White, 1).Texture;

        int[] ink = [.. Enumerable.Range(0, 3).Select(letter => InkOf(mesh.Mesh, texture, letter))];

        Assert.True(ink[1] > ink[0] && ink[0] > ink[2] && ink[2] > 0, string.Join(' ', ink));
    }

    [Fact]
    public void Tags_colour_letters_and_the_texts_alpha_fades_all_of_them()
    {
        TextMesh mesh = Draw(LayOut("a<color=red>b</color><color=#00000000>c</color>"), 1, default, new Color(0, 0, 1, 0.5f));

        Assert.Equal([new Color(0, 0, 1, 0.5f), new Color(1, 0, 0, 0.5f)], mesh.Mesh.Vertices.Select(corner => corner.Color).Distinct());
    }

    [Fact]
    public void A_text_that_was_forgotten_while_hidden_comes_back_whole()
    {
        TextLayout layout = LayOut("Remember me");
        var mesh = new TextMesh();
        GlyphPage page = mesh.Update(layout, default, Color.White, 1);
        int ink = InkOf(mesh.Mesh, page.Texture, 0);

        for (int size = 40; page.Version < 2; size++)
        {
            Step();
            Draw(LayOut("ABCDEFGHIJKLMNOPQRSTUVWXYZ&@%abcdefghijklmnopqrstuvwxyz", size), 4);
            Assert.InRange(size, 40, 400);
        }

        page = mesh.Update(layout, default, Color.White, 1);
        Assert.Equal(ink, InkOf(mesh.Mesh, page.Texture, 0));
    }

    [Fact]
    public void Letters_too_large_for_a_page_still_show()
    {
        TextMesh mesh = Draw(LayOut("W", 33), 100);
        Assert.Equal(4, mesh.Mesh.Vertices.Count);
        Assert.InRange(mesh.Mesh.Vertices.Max(corner => corner.Position.X), 20, 40);
    }

    [Fact]
    public void A_standing_text_costs_nothing()
    {
        TextLayout layout = LayOut("The lamps go out one by one.");
        var mesh = new TextMesh();
        mesh.Update(layout, default, Color.White, 1);
        mesh.Update(layout, default, Color.White, 1);
        long before = GC.GetAllocatedBytesForCurrentThread();

        mesh.Update(layout, default, Color.White, 1);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private static TextLayout LayOut(string text, float size = 33)
    {
        var layout = new TextLayout();
        layout.Update(text, Style with { Size = size }, new Vector2(700, 100));
        return layout;
    }

    private static TextMesh Draw(TextLayout layout, float scale, Vector2 origin = default, Color? color = null)
    {
        var mesh = new TextMesh();
        mesh.Update(layout, origin, color ?? Color.White, scale);
        return mesh;
    }

    /// <summary>The sum of a letter's alpha, in whole pixels.</summary>
    private static int InkOf(Mesh mesh, Texture texture, int letter)
    {
        Vector2 min = mesh.Vertices[letter * 4].Uv * GlyphPage.Side;
        Vector2 max = mesh.Vertices[letter * 4 + 2].Uv * GlyphPage.Side;
        int sum = 0;
        for (int y = (int)min.Y; y < (int)max.Y; y++)
        {
            for (int x = (int)min.X; x < (int)max.X; x++)
                sum += texture.Pixels[(y * GlyphPage.Side + x) * 4 + 3];
        }

        return sum / 255;
    }
}
