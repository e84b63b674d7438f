using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Text.Glyphs;

/// <summary>
/// Makes the triangles of a laid out text. Its glyphs are drawn for the size at which the view shows them and stand on whole
/// pixels, so that a standing text is sharp at every size of the view.
/// </summary>
internal sealed class TextMesh
{
    /// <summary>Glyphs may be this much larger than they show while a text shrinks, before they are drawn anew.</summary>
    private const float MostShrinking = 2;

    /// <summary>How much larger than needed glyphs are drawn while a text grows, so that this is seldom needed.</summary>
    private const float RoomToGrow = 1.5f;

    /// <summary>Differences in size below this part of it are those of rounding.</summary>
    private const float Tolerance = 1e-4f;

    private readonly List<GlyphKey> keys = [];
    private readonly List<Vector2> corners = [];
    private readonly List<Color> colors = [];
    private GlyphPage? page;
    private Contents contents;
    private float lastShown;
    private float drawnScale;

    public Texture? Texture => page?.Texture;

    /// <summary>How far the triangles must move, in their own units, to stand on whole pixels; nothing while the text turns or grows.</summary>
    public Vector2 Nudge { get; private set; }

    /// <summary>Follows what the view shows; true when the triangles have to be made anew.</summary>
    /// <param name="layout">The letters.</param>
    /// <param name="origin">Where the layout's top-left corner lies.</param>
    /// <param name="color">For all letters that no tag colours; its alpha holds for all.</param>
    /// <param name="toPixels">From the triangles' own units to pixels.</param>
    public bool Follow(TextLayout layout, Vector2 origin, Color color, in Matrix4x4 toPixels)
    {
        var right = new Vector2(toPixels.M11, toPixels.M12);
        var up = new Vector2(toPixels.M21, toPixels.M22);
        float shown = Math.Max(right.Length(), up.Length());
        float scale = ChooseScale(shown);
        bool isUpright = IsSame(right, new Vector2(scale, 0)) && IsSame(up, new Vector2(0, scale));
        var corner = new Vector2(toPixels.M41, toPixels.M42);
        Nudge = isUpright ? (Vector2.Round(corner) - corner) / scale : Vector2.Zero;

        var wanted = new Contents(layout, layout.Version, origin, color, scale, page?.Version ?? 0);
        bool isOld = page is null || contents != wanted;
        if (isOld)
        {
            page = FindGlyphs(layout, origin, color, Math.Min(scale, LargestScale(layout)));
            contents = wanted with { PageVersion = page.Version };
        }

        page!.LastUse = Clock.FrameCount;
        return isOld;
    }

    public void Build(Mesh mesh)
    {
        if (page is null)
            return;

        for (int i = 0; i < keys.Count; i++)
        {
            GlyphImage image = page[keys[i]];
            if (image.Width == 0)
                continue;

            var size = new Vector2(image.Width, image.Height);
            Vector2 corner = corners[i] + new Vector2(image.Left, image.Bottom);
            var place = new Vector2(image.X, image.Y);
            mesh.AddQuad(new Rect(corner / drawnScale, size / drawnScale), new Rect(place / page.Side, size / page.Side), colors[i]);
        }
    }

    private static bool IsSame(Vector2 a, Vector2 b) => Vector2.Distance(a, b) <= b.Length() * Tolerance;

    /// <summary>
    /// Pixels for each unit at which glyphs are drawn: exactly as shown while a text stands; while it grows or shrinks,
    /// the same glyphs serve for a while and are stretched.
    /// </summary>
    private float ChooseScale(float shown)
    {
        float drawn = contents.Scale;
        if (!(shown > 0) || !float.IsFinite(shown))
            return drawn > 0 ? drawn : 1;

        bool stands = drawn == 0 || shown == lastShown;
        lastShown = shown;
        if (MathF.Abs(drawn - shown) <= Tolerance * shown)
            return drawn;

        if (stands)
            return shown;

        return drawn >= shown && drawn <= shown * MostShrinking ? drawn : shown * RoomToGrow;
    }

    /// <summary>The scale up to which every glyph still fits a page; beyond, the text is stretched.</summary>
    private static float LargestScale(TextLayout layout)
    {
        float largest = 0;
        foreach (PlacedGlyph glyph in layout.Glyphs)
            largest = Math.Max(largest, glyph.Size);

        return GlyphPage.LargestSize / largest;
    }

    private GlyphPage FindGlyphs(TextLayout layout, Vector2 origin, Color color, float scale)
    {
        drawnScale = scale;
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
            keys.Add(new GlyphKey(glyph.Face, glyph.Id, MathF.Round(glyph.Size * scale * 16) / 16, quarters & 3, glyph.Slanted));
            corners.Add(new Vector2(quarters >> 2, MathF.Round(pen.Y)));
            colors.Add(own);
        }

        // Letters that are too many for a page are shown softer rather than not at all.
        return GlyphAtlas.PageWith(CollectionsMarshal.AsSpan(keys)) ?? FindGlyphs(layout, origin, color, scale / 2);
    }

    private readonly record struct Contents(TextLayout Layout, int LayoutVersion, Vector2 Origin, Color Color, float Scale, int PageVersion);
}
