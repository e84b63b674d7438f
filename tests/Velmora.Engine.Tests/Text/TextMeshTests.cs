/*
 * Checks how a TextMesh turns a laid out text into corners, colours and letter pictures, and when
 * it does so anew. LayOut makes the text; Draw asks Follow whether the mesh is out of date and
 * only then clears and builds it, so its result tells whether there was work to do. InkOf reads
 * the letters back from the texture through the Uv of the mesh. The ink and mesh fields carry over
 * from one Draw to the next within a test.
 */
using System.Numerics;
using Velmora.Engine.Drawing;
using Velmora.Engine.Text;
using Velmora.Engine.Text.Glyphs;

namespace Velmora.Engine.Tests.Text;

public sealed class TextMeshTests : EngineTest
{
    private readonly TextMesh ink = new();
    private readonly Mesh mesh = new();

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.731f)]
    [InlineData(1)]
    [InlineData(2)]
    public void Letters_stand_on_whole_pixels_at_every_size_of_the_view(float scale)
    {
        // The shift by fractions of a pixel keeps the letters from standing on whole pixels by
        // chance, even at scale 1.
        Matrix4x4 toPixels = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateTranslation(40.3f, 71.8f, 0);

        Draw(LayOut("Lamps 灯台\nand rain"), toPixels, new Vector2(10.3f, 7.7f));

        Assert.All(mesh.Vertices, corner =>
        {
            // The corners alone may lie between pixels. Nudge is in the units of the text, so it
            // has to be added before the transform.
            Vector3 pixel = Vector3.Transform(corner.Position + new Vector3(ink.Nudge, 0), toPixels);
            Assert.Equal(MathF.Round(pixel.X), pixel.X, 0.01f);
            Assert.Equal(MathF.Round(pixel.Y), pixel.Y, 0.01f);
        });
    }

    [Fact]
    public void Every_letter_finds_its_own_ink()
    {
        Draw(LayOut("Lm."));

        int[] amounts = [InkOf(0), InkOf(1), InkOf(2)];

        Assert.True(amounts[1] > amounts[0] && amounts[0] > amounts[2] && amounts[2] > 0, string.Join(' ', amounts));
    }

    [Fact]
    public void Tags_colour_letters_and_the_texts_alpha_fades_all_of_them()
    {
        Draw(LayOut("a<color=red>b</color><color=#00000000>c</color>"), color: new Color(0, 0, 1, 0.5f));

        // The text's alpha multiplies that of the tag, 1 × 0.5 for the red letter. The clear c
        // adds no corners, or a third colour would turn up here.
        Assert.Equal([new Color(0, 0, 1, 0.5f), new Color(1, 0, 0, 0.5f)], mesh.Vertices.Select(corner => corner.Color).Distinct());
    }

    [Fact]
    public void A_text_that_was_forgotten_while_hidden_comes_back_whole()
    {
        TextLayout layout = LayOut("Remember me");
        Draw(layout);
        int before = InkOf(0);

        bool isForgotten = false;
        // Each round asks for larger letters until the pixels under the old Uv have changed. The
        // mesh is not built in between, so InkOf keeps looking at the old place. The limit of 400
        // ends the loop with a failure if that never happens.
        for (int size = 40; !isForgotten; size++)
        {
            Assert.InRange(size, 40, 400);
            Step();
            TextLayout other = LayOut("ABCDEFGHIJKLMNOPQRSTUVWXYZ&@%abcdefghijklmnopqrstuvwxyz", size);
            new TextMesh().Follow(other, Vector2.Zero, Color.White, Matrix4x4.CreateScale(4));
            isForgotten = InkOf(0) != before;
        }

        // Neither the text nor the view has changed, so true means that Follow noticed the loss of
        // its letters.
        Assert.True(Draw(layout));
        Assert.Equal(before, InkOf(0));
    }

    [Fact]
    public void Letters_too_large_for_a_page_still_show()
    {
        Draw(LayOut("W"), Matrix4x4.CreateScale(100));

        Assert.Equal(4, mesh.Vertices.Count);
        // The view enlarges a letter of size 33 a hundredfold, but the corners stay in the units
        // of the layout.
        Assert.InRange(mesh.Vertices.Max(corner => corner.Position.X), 20, 40);
    }

    [Fact]
    public void A_growing_text_is_drawn_anew_now_and_then_and_exactly_once_it_stands()
    {
        TextLayout layout = LayOut("Hello");
        int count = 0;
        for (int i = 1; i <= 30; i++)
            count += Draw(layout, Matrix4x4.CreateScale(i / 30f)) ? 1 : 0;

        Assert.InRange(count, 2, 10);
        // This repeats the scale of the last step, 30 / 30 = 1, so the view now stands still.
        Draw(layout);
        Assert.All(mesh.Vertices, corner => Assert.Equal(MathF.Round(corner.Position.X), corner.Position.X, 0.01f));
    }

    [Fact]
    public void A_standing_text_costs_nothing()
    {
        TextLayout layout = LayOut("The lamps go out one by one.");
        Draw(layout);
        // A second call before measuring keeps the costs of first use out of the count.
        Draw(layout);
        long before = GC.GetAllocatedBytesForCurrentThread();

        Assert.False(Draw(layout));

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private static TextLayout LayOut(string text, float size = 33)
    {
        var layout = new TextLayout();
        layout.Update(text, new TextStyle { Size = size }, new Vector2(700, 100));
        return layout;
    }

    private bool Draw(TextLayout layout, Matrix4x4? toPixels = null, Vector2 origin = default, Color? color = null)
    {
        if (!ink.Follow(layout, origin, color ?? Color.White, toPixels ?? Matrix4x4.Identity))
            return false;

        mesh.Clear();
        ink.Build(mesh);
        return true;
    }

    /// <summary>The sum of a letter's alpha, in whole pixels.</summary>
    private int InkOf(int letter)
    {
        // A letter owns four corners in a row, and the first and third lie opposite each other:
        // letter 2 is read from corners 8 and 10. Uv runs from 0 to 1, so the size of the texture
        // turns it into pixels.
        Vector2 min = mesh.Vertices[letter * 4].Uv * ink.Texture!.Size;
        Vector2 max = mesh.Vertices[(letter * 4) + 2].Uv * ink.Texture!.Size;
        float sum = 0;
        for (int y = (int)min.Y; y < (int)max.Y; y++)
        {
            for (int x = (int)min.X; x < (int)max.X; x++)
                sum += ink.Texture![x, y].A;
        }

        return (int)MathF.Round(sum);
    }
}
