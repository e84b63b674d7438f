using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Text;

/// <summary>
/// The triangles of a laid out text. Its glyphs are drawn for the size at which the view shows them and stand on whole
/// pixels from the mesh's own zero, so that a text is sharp wherever that zero falls on a whole pixel.
/// </summary>
internal sealed class TextMesh
{
    private readonly List<GlyphKey> keys = [];
    private readonly List<Vector2> corners = [];
    private readonly List<Color> colors = [];
    private GlyphPage? page;
    private Contents contents;

    public Mesh Mesh { get; } = new();

    /// <summary>Brings the triangles up to date; nothing happens while the same text shows at the same size.</summary>
    /// <param name="layout">The letters.</param>
    /// <param name="origin">Where the layout's top-left corner lies.</param>
    /// <param name="color">For all letters that no tag colours; its alpha holds for all.</param>
    /// <param name="scale">View pixels for each unit.</param>
    public GlyphPage Update(TextLayout layout, Vector2 origin, Color color, float scale)
    {
        var wanted = new Contents(layout, layout.Version, origin, color, scale, page?.Version ?? 0);
        if (page == null || contents != wanted)
        {
            page = Build(layout, origin, color, scale);
            contents = wanted with { PageVersion = page.Version };
        }

        page.LastUse = Clock.FrameCount;
        return page;
    }

    private GlyphPage Build(TextLayout layout, Vector2 origin, Color color, float scale)
    {
        keys.Clear();
        corners.Clear();
        colors.Clear();
        foreach (PlacedGlyph glyph in layout.Glyphs)
        {
            Color own = glyph.Color is { } tagged ? tagged.WithAlpha(tagged.A * color.A) : color;
            if (own.A <= 0)
                continue;

            Vector2 pen = (origin + glyph.Position) * scale;
            int quarters = (int)MathF.Round(pen.X * 4);
            int left = quarters >> 2;
            keys.Add(new GlyphKey(glyph.Face, glyph.Id, MathF.Round(glyph.Size * scale * 16) / 16, quarters & 3, glyph.Slanted));
            corners.Add(new Vector2(left, MathF.Round(pen.Y)));
            colors.Add(own);
        }

        // Letters that are too many or too large for a page are shown softer rather than not at all.
        return GlyphAtlas.PageWith(CollectionsMarshal.AsSpan(keys)) is { } found
            ? Fill(found, scale)
            : Build(layout, origin, color, scale / 2);
    }

    private GlyphPage Fill(GlyphPage from, float scale)
    {
        Mesh.Clear();
        for (int i = 0; i < keys.Count; i++)
        {
            GlyphImage image = from[keys[i]];
            if (image.Width == 0)
                continue;

            var area = new Rect(corners[i] + new Vector2(image.Left, image.Bottom), new Vector2(image.Width, image.Height));
            var uv = new Rect(image.X, image.Y, image.Width, image.Height);
            Mesh.AddQuad(new Rect(area.Min / scale, area.Size / scale), new Rect(uv.Min / GlyphPage.Side, uv.Size / GlyphPage.Side), colors[i]);
        }

        return from;
    }

    private readonly record struct Contents(TextLayout Layout, int LayoutVersion, Vector2 Origin, Color Color, float Scale, int PageVersion);
}
