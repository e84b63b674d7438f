using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Text;

/// <summary>One line of a layout; <see cref="End"/> is where the next line, or the sign that ended this one, begins.</summary>
public readonly record struct TextLine(int Start, int End, float X, float Top, float Baseline, float Height, float Width);

/// <summary>A glyph in its place; it takes the text's own colour where no tag gave it one.</summary>
internal readonly record struct PlacedGlyph(FontFace Face, ushort Id, float Size, bool Slanted, Vector2 Position, Color? Color);

/// <summary>
/// Letters in lines inside a box. Places count from the box's top-left corner, x to the right and y up, in the units of the
/// box: how large the view shows them changes nothing here.
/// </summary>
public sealed class TextLayout
{
    private const float Tolerance = 0.01f;

    private readonly ShapedText shaped = new();
    private readonly List<TextLine> lines = [];
    private readonly List<TextLine> trial = [];
    private readonly List<PlacedGlyph> glyphs = [];
    private float[] places = [0];
    private string? markup;
    private TextStyle style;
    private Vector2 box;
    private float fit = 1;
    private bool isPlaced;

    /// <summary>Grows with every change of what the layout holds.</summary>
    public int Version { get; private set; }

    /// <summary>The text as it shows, without tags.</summary>
    public string Text => shaped.Text;

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    /// <summary>How much best fit shrank the text.</summary>
    public float Fit => fit;

    /// <summary>The width of the longest line and the height of all.</summary>
    public Vector2 Size { get; private set; }

    internal ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(glyphs);

    /// <summary>Lays a text out; nothing happens while it is the same text in the same box.</summary>
    public void Update(string text, in TextStyle newStyle, Vector2 newBox)
    {
        Shape(text, newStyle);
        if (isPlaced && box == newBox)
            return;

        box = newBox;
        fit = style.BestFit ? FindFit() : 1;
        BreakLines(lines, fit, box.X);
        Place();
        isPlaced = true;
        Version++;
    }

    /// <summary>The width that the text takes when no line is broken, blanks at its end included.</summary>
    public float PreferredWidth(string text, in TextStyle newStyle)
    {
        Shape(text, newStyle);
        float widest = 0;
        float x = 0;
        for (int i = 0; i < Text.Length; i++)
        {
            x = Text[i] == '\n' ? 0 : x + Advance(i, x, 1);
            widest = Math.Max(widest, x);
        }

        return widest;
    }

    /// <summary>The height that the text takes in a box of some width.</summary>
    public float PreferredHeight(string text, in TextStyle newStyle, float width)
    {
        Shape(text, newStyle);
        BreakLines(trial, 1, width);
        return HeightOf(trial);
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

    /// <summary>The place between two letters that is closest to a point.</summary>
    public int IndexAt(Vector2 point)
    {
        int line = 0;
        while (line < lines.Count - 1 && -point.Y >= lines[line + 1].Top)
            line++;

        return IndexAt(line, point.X);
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

    private void Shape(string text, in TextStyle newStyle)
    {
        if (markup == text && style == newStyle)
            return;

        markup = text;
        style = newStyle;
        shaped.Shape(text, style);
        isPlaced = false;
    }

    /// <summary>How far a letter moves the pen; a tab goes to the next multiple of two ems that leaves a gap.</summary>
    private float Advance(int index, float x, float scale)
    {
        if (Text[index] != '\t')
            return shaped.Advances[index] * scale;

        float stop = 2 * style.Size * scale;
        return (MathF.Floor(x / stop + 0.1f) + 1) * stop - x;
    }

    /// <summary>The largest size, in whole steps, at which everything fits and no word is torn.</summary>
    private float FindFit()
    {
        float smallest = Math.Min(style.SmallestSize, style.Size);
        int steps = (int)MathF.Ceiling(style.Size - smallest);
        int low = 0;
        int high = steps;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (Fits(ScaleAfter(middle)))
                high = middle;
            else
                low = middle + 1;
        }

        return ScaleAfter(low);

        float ScaleAfter(int step) => Math.Max(style.Size - step, smallest) / style.Size;
    }

    private bool Fits(float scale)
    {
        bool isWhole = BreakLines(trial, scale, box.X);
        if (!isWhole || HeightOf(trial) > box.Y + Tolerance)
            return false;

        foreach (TextLine line in trial)
        {
            if (line.Width > box.X + Tolerance)
                return false;
        }

        return true;
    }

    /// <summary>Fills a list with the lines; false if a word had to be torn because it is longer than a line.</summary>
    private bool BreakLines(List<TextLine> into, float scale, float width)
    {
        into.Clear();
        bool isWhole = true;
        int start = 0;
        int lastBreak = 0;
        float x = 0;
        float visible = 0;
        float visibleAtBreak = 0;
        for (int i = 0; i < Text.Length; i++)
        {
            if (Text[i] == '\n')
            {
                AddLine(into, start, i, visible, scale);
                (start, lastBreak, x, visible) = (i + 1, i + 1, 0, 0);
                continue;
            }

            if (i > start && shaped.IsLetterStart(i) && LineBreaks.IsAllowedBefore(Text, i))
                (lastBreak, visibleAtBreak) = (i, visible);

            float next = x + Advance(i, x, scale);
            bool isBlank = LineBreaks.IsBlank(Text[i]);
            bool fits = !style.Wraps || next - style.LetterSpacing * scale <= width + Tolerance;
            if (fits || isBlank || i == start || !shaped.IsLetterStart(i))
            {
                x = next;
                if (!isBlank)
                    visible = Math.Max(visible, x - style.LetterSpacing * scale);

                continue;
            }

            if (lastBreak <= start)
            {
                isWhole = false;
                (lastBreak, visibleAtBreak) = (i, visible);
            }

            AddLine(into, start, lastBreak, visibleAtBreak, scale);
            (start, x, visible) = (lastBreak, 0, 0);
            i = lastBreak - 1;
        }

        AddLine(into, start, Text.Length, visible, scale);
        return isWhole;
    }

    /// <summary>Adds a line below the last one; the largest letters on it decide its height.</summary>
    private void AddLine(List<TextLine> into, int start, int end, float width, float scale)
    {
        FontFace face = style.Font.Face(style.Weight);
        float size = 0;
        foreach (TextRun run in shaped.Runs)
        {
            if (run.Start < end && run.End > start)
                size = Math.Max(size, run.Size ?? style.Size);
        }

        size = (size > 0 ? size : style.Size) * scale;
        float top = into.Count == 0 ? 0 : into[^1].Top + into[^1].Height * style.LineSpacing;
        into.Add(new TextLine(start, end, 0, top, top + face.Ascent * size, (face.Ascent + face.Descent) * size, width));
    }

    private static float HeightOf(List<TextLine> lines) => lines[^1].Top + lines[^1].Height;

    private void Place()
    {
        while (style.Truncates && lines.Count > 1 && HeightOf(lines) > box.Y + Tolerance)
            lines.RemoveAt(lines.Count - 1);

        float height = HeightOf(lines);
        float widest = 0;
        float down = (box.Y - height) * Share((int)style.Vertical);
        Span<TextLine> placed = CollectionsMarshal.AsSpan(lines);
        for (int i = 0; i < placed.Length; i++)
        {
            ref TextLine line = ref placed[i];
            widest = Math.Max(widest, line.Width);
            line = line with
            {
                X = (box.X - line.Width) * Share((int)style.Horizontal),
                Top = line.Top + down,
                Baseline = line.Baseline + down,
            };
        }

        Size = new Vector2(widest, height);
        PlaceLetters();
        PlaceGlyphs();
    }

    /// <summary>How much of the free room comes before the text: none, half or all.</summary>
    private static float Share(int alignment) => alignment / 2f;

    private void PlaceLetters()
    {
        if (places.Length <= Text.Length)
            places = new float[Text.Length * 2 + 1];

        foreach (TextLine line in lines)
        {
            float x = 0;
            for (int i = line.Start; i < line.End; i++)
            {
                places[i] = line.X + x;
                x += Advance(i, x, fit);
            }

            places[line.End] = line.X + x;
        }

        int end = lines[^1].End;
        places.AsSpan(end..(Text.Length + 1)).Fill(places[end]);
    }

    private void PlaceGlyphs()
    {
        glyphs.Clear();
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
            float size = (tags.Size ?? style.Size) * fit;
            var position = new Vector2(
                places[glyph.Index] + glyph.OffsetX * size,
                glyph.OffsetY * size - lines[line].Baseline);
            glyphs.Add(new PlacedGlyph(glyph.Face, glyph.Id, size, style.Italic || tags.Italic, position, tags.Color));
        }
    }
}
