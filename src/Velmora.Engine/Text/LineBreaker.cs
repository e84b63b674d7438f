using System.Numerics;

namespace Velmora.Engine.Text;

/// <summary>One line of a layout; <see cref="End"/> is where the next line, or the sign that ended this one, begins.</summary>
public readonly record struct TextLine(int Start, int End, float X, float Top, float Baseline, float Height, float Width);

/// <summary>Breaks a measured text into lines, at its own size or a smaller one.</summary>
internal sealed class LineBreaker(ShapedText shaped)
{
    /// <summary>Lengths that differ by less are the same: a box made as large as its text must hold it.</summary>
    private const float Tolerance = 0.01f;

    /// <summary>How many letters go to the last line when it would hold a single one, where lines end between letters, as in Japanese.</summary>
    private const int LettersOfEnd = 3;

    private readonly List<TextLine> trial = [];

    private TextStyle Style => shaped.Style;

    public static float HeightOf(List<TextLine> lines) => lines[^1].Top + lines[^1].Height;

    public static bool Fits(List<TextLine> lines, float height) => HeightOf(lines) <= height + Tolerance;

    /// <summary>Fills a list with the lines; false if a word had to be torn because it is longer than a line.</summary>
    public bool Break(List<TextLine> lines, float width, float scale)
    {
        lines.Clear();
        string text = shaped.Text;
        float spacing = Style.LetterSpacing * scale;
        float limit = Style.Wraps ? width + spacing + Tolerance : float.PositiveInfinity;
        bool isWhole = true;
        int start = 0;
        int firstLine = 0;
        int lastBreak = 0;
        float x = 0;
        float visible = 0;
        float visibleAtBreak = 0;
        for (int i = 0; i < text.Length; i++)
        {
            if (text[i] == '\n')
            {
                AddLine(lines, start, i, visible, scale);
                SpreadEnd(lines, firstLine, scale);
                firstLine = lines.Count;
                (start, lastBreak, x, visible) = (i + 1, i + 1, 0, 0);
                continue;
            }

            if (i > start && shaped.IsLetterStart(i) && LineBreaks.IsAllowedBefore(text, i))
                (lastBreak, visibleAtBreak) = (i, visible);

            float next = x + shaped.Advance(i, x, scale);
            if (LineBreaks.IsBlank(text[i]))
            {
                x = next;
                continue;
            }

            if (next <= limit || i == start || !shaped.IsLetterStart(i))
            {
                x = next;
                visible = Math.Max(visible, x - spacing);
                continue;
            }

            if (lastBreak <= start)
            {
                isWhole = false;
                (lastBreak, visibleAtBreak) = (i, visible);
            }

            AddLine(lines, start, lastBreak, visibleAtBreak, scale);
            (start, x, visible) = (lastBreak, 0, 0);
            i = lastBreak - 1;
        }

        AddLine(lines, start, text.Length, visible, scale);
        SpreadEnd(lines, firstLine, scale);
        return isWhole;
    }

    public float FindHeight(float width)
    {
        Break(trial, width, scale: 1);
        return HeightOf(trial);
    }

    /// <summary>The part of its size, in whole steps of it, at which the text fits a box without a torn word.</summary>
    public float FindFit(Vector2 box)
    {
        float smallest = Math.Min(Style.SmallestSize, Style.Size);
        int low = 0;
        int high = (int)MathF.Ceiling(Style.Size - smallest);
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (Fits(box, ScaleAfter(middle)))
                high = middle;
            else
                low = middle + 1;
        }

        return ScaleAfter(low);

        float ScaleAfter(int step) => Math.Max(Style.Size - step, smallest) / Style.Size;
    }

    private bool Fits(Vector2 box, float scale) =>
        Break(trial, box.X, scale) && Fits(trial, box.Y) && trial.TrueForAll(line => line.Width <= box.X + Tolerance);

    /// <summary>
    /// Lets the last line have some of the one before, where it would hold no more than one letter, or a single word in the middle.
    /// </summary>
    private void SpreadEnd(List<TextLine> lines, int firstLine, float scale)
    {
        if (lines.Count - firstLine < 2)
            return;

        string text = shaped.Text;
        (int start, int middle, int end) = (lines[^2].Start, lines[^1].Start, lines[^1].End);
        bool endsBetweenWords = LineBreaks.IsBlank(text[middle - 1]);
        if (endsBetweenWords ? Style.Horizontal != HorizontalAlignment.Center || CountWords(middle, end) > 1 : CountLetters(middle, end) > 1)
            return;

        int letters = endsBetweenWords ? 1 : LettersOfEnd;
        while (--middle > start && !(CountLetters(middle, end) >= letters && shaped.IsLetterStart(middle) && LineBreaks.IsAllowedBefore(text, middle)))
        {
        }

        // A word that makes the last line the longest one had better stay where it is.
        if (middle <= start || (endsBetweenWords && Measure(middle, end, scale) > lines[^2].Width))
            return;

        lines.RemoveRange(lines.Count - 2, 2);
        AddLine(lines, start, middle, Measure(start, middle, scale), scale);
        AddLine(lines, middle, end, Measure(middle, end, scale), scale);
    }

    private int CountWords(int start, int end)
    {
        int count = 0;
        for (int i = start; i < end; i++)
            count += !LineBreaks.IsBlank(shaped.Text[i]) && (i == start || LineBreaks.IsAllowedBefore(shaped.Text, i)) ? 1 : 0;

        return count;
    }

    private int CountLetters(int start, int end)
    {
        int count = 0;
        for (int i = start; i < end; i++)
            count += char.IsLetterOrDigit(shaped.Text[i]) ? 1 : 0;

        return count;
    }

    private float Measure(int start, int end, float scale)
    {
        float x = 0;
        float visible = 0;
        for (int i = start; i < end; i++)
        {
            x += shaped.Advance(i, x, scale);
            if (!LineBreaks.IsBlank(shaped.Text[i]))
                visible = x - (Style.LetterSpacing * scale);
        }

        return visible;
    }

    /// <summary>Adds a line below the last one; the largest letters on it decide its height.</summary>
    private void AddLine(List<TextLine> lines, int start, int end, float width, float scale)
    {
        float size = 0;
        foreach (TextRun run in shaped.Runs)
        {
            if (run.Start < end && run.End > start)
                size = Math.Max(size, run.Size ?? Style.Size);
        }

        size = (size > 0 ? size : Style.Size) * scale;
        FontFace face = Style.Font.Face(Style.Weight);
        float top = lines.Count == 0 ? 0 : lines[^1].Top + (lines[^1].Height * Style.LineSpacing);
        lines.Add(new TextLine(start, end, 0, top, top + (face.Ascent * size), (face.Ascent + face.Descent) * size, width));
    }
}
