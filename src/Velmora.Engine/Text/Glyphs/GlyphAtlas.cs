namespace Velmora.Engine.Text.Glyphs;

/// <summary>
/// The pages that all text is drawn from. The glyphs of one text lie on one page, the newest one, so that a text is drawn in
/// one go; when that page is full, the page that was unused for longest is wiped and filled anew.
/// </summary>
internal static class GlyphAtlas
{
    /// <summary>Pages beyond these are only made while all of them are on the screen.</summary>
    private const int UsualPages = 3;

    /// <summary>Enough for what a screen shows, and there four times as fast as a large one.</summary>
    private const int UsualSide = 1024;

    private static readonly List<GlyphPage> Pages = [];

    static GlyphAtlas() => GameLoop.Resetting += Pages.Clear;

    /// <summary>A page that holds all these glyphs; none if they are too many or too large for one.</summary>
    public static GlyphPage? PageWith(ReadOnlySpan<GlyphKey> keys)
    {
        if (Pages.Count > 0 && Pages[^1].TryAdd(keys))
            return Pages[^1];

        // Only a long text in large letters needs a large page.
        GlyphPage page = TurnPage(UsualSide);
        if (page.TryAdd(keys))
            return page;

        page = TurnPage(GlyphPage.LargestSide);
        return page.TryAdd(keys) ? page : null;
    }

    private static GlyphPage TurnPage(int side)
    {
        GlyphPage? page = Pages.Count < UsualPages ? null : Pages.MinBy(each => each.LastUse);
        if (page?.LastUse >= Clock.FrameCount - 1)
            page = null;

        if (page is not null)
        {
            Pages.Remove(page);
            page.Clear();
        }

        if (page?.Side != side)
            page = new GlyphPage(side);

        Pages.Add(page);
        return page;
    }
}
