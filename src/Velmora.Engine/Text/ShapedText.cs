using System.Globalization;
using System.Text;

namespace Velmora.Engine.Text;

/// <summary>A text whose tags are read and whose letters are measured, before it is broken into lines.</summary>
internal sealed class ShapedText
{
    private readonly HarfBuzzSharp.Buffer buffer = new();
    private float[] advances = [];
    private bool[] starts = [];
    private string? markup;
    private TextStyle style;

    /// <summary>The text without its tags; all places below count in it.</summary>
    public string Text { get; private set; } = "";

    public TextStyle Style => style;

    /// <summary>Grows with every change.</summary>
    public int Version { get; private set; }

    public List<TextRun> Runs { get; } = [];

    /// <summary>The glyphs in the order of the text.</summary>
    public List<ShapedGlyph> Glyphs { get; } = [];

    /// <summary>Whether a letter begins at a place, so that a caret can stand before it.</summary>
    public bool IsLetterStart(int index) => index >= Text.Length || starts[index];

    /// <summary>How far a letter moves the pen at a scale; a tab goes to the next multiple of two ems that leaves a gap.</summary>
    public float Advance(int index, float x, float scale)
    {
        if (Text[index] != '\t')
            return advances[index] * scale;

        float stop = 2 * style.Size * scale;
        return ((MathF.Floor((x / stop) + 0.1f) + 1) * stop) - x;
    }

    /// <summary>Measures a text; nothing happens while it is the same.</summary>
    public void Update(string newMarkup, in TextStyle newStyle)
    {
        if (markup == newMarkup && style == newStyle)
            return;

        markup = newMarkup;
        style = newStyle;
        Version++;
        ReadTags();
        MakeRoom();
        Glyphs.Clear();
        foreach (TextRun run in Runs)
            Shape(run);
    }

    private static bool IsControl(char letter) => letter < ' ' || letter is '\u007F' or '\u2028' or '\u2029';

    /// <summary>Accents and joiners are drawn by the font of the letter that they belong to.</summary>
    private static bool JoinsLetterBefore(Rune letter) => Rune.GetUnicodeCategory(letter)
        is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.Format;

    /// <summary>Bold tags make light text bold and leave heavier text as it is.</summary>
    private FontWeight WeightOf(in TextRun run) =>
        run.Bold && style.Weight < FontWeight.Bold ? FontWeight.Bold : style.Weight;

    private void ReadTags()
    {
        if (style.Rich)
        {
            Text = RichText.Parse(markup!, Runs);
            return;
        }

        Text = markup!;
        Runs.Clear();
        Runs.Add(new TextRun(0, Text.Length));
    }

    private void MakeRoom()
    {
        if (advances.Length < Text.Length)
        {
            advances = new float[Text.Length * 2];
            starts = new bool[advances.Length];
        }

        advances.AsSpan(0, Text.Length).Clear();
        starts.AsSpan(0, Text.Length).Clear();
    }

    /// <summary>Cuts a run where the font changes and at signs that no font draws, and shapes the pieces.</summary>
    private void Shape(in TextRun run)
    {
        FontWeight weight = WeightOf(run);
        FontFace? face = null;
        int start = run.Start;
        int index = run.Start;
        while (index < run.End)
        {
            if (IsControl(Text[index]))
            {
                ShapePiece(face, start, index, run);
                starts[index] = true;
                face = null;
                start = ++index;
                continue;
            }

            if (!Rune.TryGetRuneAt(Text, index, out Rune letter))
                letter = Rune.ReplacementChar;

            if (face is null || !JoinsLetterBefore(letter))
            {
                FontFace next = style.Font.FaceFor(letter, weight);
                if (next != face)
                {
                    ShapePiece(face, start, index, run);
                    face = next;
                    start = index;
                }
            }

            index += letter.Utf16SequenceLength;
        }

        ShapePiece(face, start, run.End, run);
    }

    private void ShapePiece(FontFace? face, int start, int end, in TextRun run)
    {
        if (face is null || end <= start)
            return;

        float size = run.Size ?? style.Size;
        int first = Glyphs.Count;
        face.Shape(Text, start, end - start, buffer, Glyphs);
        for (int i = first; i < Glyphs.Count; i++)
        {
            ShapedGlyph glyph = Glyphs[i];
            advances[glyph.Index] += glyph.Advance * size;
            if (!starts[glyph.Index])
                advances[glyph.Index] += style.LetterSpacing;

            starts[glyph.Index] = true;
        }
    }
}
