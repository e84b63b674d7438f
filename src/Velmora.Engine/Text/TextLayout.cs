using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Text;

/// <summary>A glyph in its place; it takes the text's own colour where no tag gave it one.</summary>
internal readonly record struct PlacedGlyph(FontFace Face, ushort Id, float Size, bool Slanted, Vector2 Position, Color? Color);

/// <summary>
/// Letters in lines inside a box. Places count from the box's top-left corner, x to the right and y up, in the units of the
/// box: how large the view shows them changes nothing here.
/// </summary>
public sealed class TextLayout
{
    private readonly ShapedText shaped = new();
    private readonly LineBreaker breaker;
    private readonly List<TextLine> lines = [];
    private readonly List<PlacedGlyph> glyphs = [];
    private float[] places = [0];
    private Vector2 box;
    private int placedVersion;

    public TextLayout() => breaker = new LineBreaker(shaped);

    /// <summary>Grows with every change of what the layout holds.</summary>
    public int Version { get; private set; }

    /// <summary>The text as it shows, without tags.</summary>
    public string Text => shaped.Text;

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    /// <summary>How much best fit shrank the text.</summary>
    public float Fit { get; private set; } = 1;

    /// <summary>The width of the longest line and the height of all.</summary>
    public Vector2 Size { get; private set; }

    internal ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    /// <summary>Lays a text out; nothing happens while it is the same text in the same box.</summary>
    public void Update(string text, in TextStyle style, Vector2 newBox)
    {
        shaped.Update(text, style);
        if (placedVersion == shaped.Version && box == newBox)
            return;

        placedVersion = shaped.Version;
        box = newBox;
        Fit = style.BestFit ? breaker.FindFit(box) : 1;
        breaker.Break(lines, box.X, Fit);
        PlaceLines();
        PlaceLetters();
        PlaceGlyphs();
        Version++;
    }

    /// <summary>The width that the text takes when no line is broken, blanks at its end included.</summary>
    public float PreferredWidth(string text, in TextStyle style)
    {
        shaped.Update(text, style);
        float widest = 0;
        float x = 0;
        for (int i = 0; i < Text.Length; i++)
        {
            x = Text[i] == '\n' ? 0 : x + shaped.Advance(i, x, scale: 1);
            widest = Math.Max(widest, x);
        }

        return widest;
    }

    /// <summary>The height that the text takes in a box of some width.</summary>
    public float PreferredHeight(string text, in TextStyle style, float width)
    {
        shaped.Update(text, style);
        return breaker.FindHeight(width);
    }

    /// <summary>Where a caret stands before a letter: the top of its line.</summary>
    public Vector2 CaretAt(int index)
    {
        index = Math.Clamp(index, 0, Text.Length);
        return new Vector2(places[index], -Lines[LineOf(index)].Top);
    }

    /// <summary>The line that a caret before a letter stands in.</summary>
    public int LineOf(int index)
    {
        int line = lines.Count - 1;
        while (line > 0 && lines[line].Start > index)
            line--;

        return line;
    }

    /// <summary>The place between two letters of a line that is closest to an x.</summary>
    public int IndexAt(int line, float x)
    {
        (int start, int end) = (lines[line].Start, lines[line].End);
        int closest = start;
        for (int i = start; i <= end; i++)
        {
            bool belongsToNextLine = i == end && i > start && line + 1 < lines.Count && lines[line + 1].Start == end;
            if (shaped.IsLetterStart(i) && !belongsToNextLine && Math.Abs(places[i] - x) < Math.Abs(places[closest] - x))
                closest = i;
        }

        return closest;
    }

    /// <summary>How much of the free room comes before the text: none, half or all.</summary>
    private static float Share(int alignment) => alignment / 2f;

    private void PlaceLines()
    {
        TextStyle style = shaped.Style;
        while (style.Truncates && lines.Count > 1 && !LineBreaker.Fits(lines, box.Y))
            lines.RemoveAt(lines.Count - 1);

        float height = LineBreaker.HeightOf(lines);
        float down = (box.Y - height) * Share((int)style.Vertical);
        float widest = 0;
        foreach (ref TextLine line in CollectionsMarshal.AsSpan(lines))
        {
            widest = Math.Max(widest, line.Width);
            line = line with
            {
                X = (box.X - line.Width) * Share((int)style.Horizontal),
                Top = line.Top + down,
                Baseline = line.Baseline + down,
            };
        }

        Size = new Vector2(widest, height);
    }

    private void PlaceLetters()
    {
        if (places.Length <= Text.Length)
            places = new float[(Text.Length * 2) + 1];

        foreach (TextLine line in lines)
        {
            float x = 0;
            for (int i = line.Start; i < line.End; i++)
            {
                places[i] = line.X + x;
                x += shaped.Advance(i, x, Fit);
            }

            places[line.End] = line.X + x;
        }

        int end = lines[^1].End;
        places.AsSpan(end..(Text.Length + 1)).Fill(places[end]);
    }

    private void PlaceGlyphs()
    {
        glyphs.Clear();
        TextStyle style = shaped.Style;
        int line = 0;
        int run = 0;
        foreach (ShapedGlyph glyph in shaped.Glyphs)
        {
            while (line < lines.Count && glyph.Index >= lines[line].End)
                line++;

            if (line == lines.Count)
                return;

            while (glyph.Index >= shaped.Runs[run].End)
                run++;

            TextRun tags = shaped.Runs[run];
            float size = (tags.Size ?? style.Size) * Fit;
            var position = new Vector2(
                places[glyph.Index] + (glyph.OffsetX * size),
                (glyph.OffsetY * size) - lines[line].Baseline);
            glyphs.Add(new PlacedGlyph(glyph.Face, glyph.Id, size, style.Italic || tags.Italic, position, tags.Color));
        }
    }
}
