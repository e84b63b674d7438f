using System.Globalization;
using System.Text;

namespace Velmora.Engine.Text;

/// <summary>A text whose tags are read and whose letters are measured, before it is broken into lines.</summary>
internal sealed class ShapedText
{
    private readonly HarfBuzzSharp.Buffer buffer = new();
    private readonly List<TextRun> runs = [];
    private readonly List<ShapedGlyph> glyphs = [];
    private float[] advances = [];
    private bool[] starts = [];

    /// <summary>The text without its tags; all places below count in it.</summary>
    public string Text { get; private set; } = "";

    public List<TextRun> Runs => runs;

    /// <summary>The glyphs in the order of the text.</summary>
    public List<ShapedGlyph> Glyphs => glyphs;

    /// <summary>How far each letter moves the pen; 0 for the further parts of a letter, for tabs and line ends.</summary>
    public ReadOnlySpan<float> Advances => advances.AsSpan(0, Text.Length);

    /// <summary>Whether a letter begins at a place, so that a caret can stand before it.</summary>
    public bool IsLetterStart(int index) => index >= Text.Length || starts[index];

    public void Shape(string markup, in TextStyle style)
    {
        if (style.Rich)
        {
            Text = RichText.Parse(markup, runs);
        }
        else
        {
            Text = markup;
            runs.Clear();
            runs.Add(new TextRun(0, markup.Length));
        }

        glyphs.Clear();
        MakeRoom();
        foreach (TextRun run in runs)
            Shape(run, style);
    }

    /// <summary>The weight of a run: bold tags make light text bold and leave heavier text as it is.</summary>
    private static FontWeight WeightOf(in TextRun run, in TextStyle style) =>
        run.Bold && style.Weight < FontWeight.Bold ? FontWeight.Bold : style.Weight;

    private static bool IsControl(char letter) => letter < ' ' || letter is '\u007F' or '\u2028' or '\u2029';

    /// <summary>Accents and joiners are drawn by the font of the letter that they belong to.</summary>
    private static bool JoinsLetterBefore(Rune letter) => Rune.GetUnicodeCategory(letter)
        is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.Format;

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
    private void Shape(in TextRun run, in TextStyle style)
    {
        FontWeight weight = WeightOf(run, style);
        FontFace? face = null;
        int start = run.Start;
        int index = run.Start;
        while (index < run.End)
        {
            if (IsControl(Text[index]))
            {
                ShapePiece(face, start, index, run, style);
                starts[index] = true;
                face = null;
                start = ++index;
                continue;
            }

            if (!Rune.TryGetRuneAt(Text, index, out Rune letter))
                letter = Rune.ReplacementChar;

            if (face == null || !JoinsLetterBefore(letter))
            {
                FontFace next = style.Font.FaceFor(letter, weight);
                if (next != face)
                {
                    ShapePiece(face, start, index, run, style);
                    face = next;
                    start = index;
                }
            }

            index += letter.Utf16SequenceLength;
        }

        ShapePiece(face, start, run.End, run, style);
    }

    private void ShapePiece(FontFace? face, int start, int end, in TextRun run, in TextStyle style)
    {
        if (face == null || end <= start)
            return;

        float size = run.Size ?? style.Size;
        int first = glyphs.Count;
        face.Shape(Text, start, end - start, buffer, glyphs);
        for (int i = first; i < glyphs.Count; i++)
        {
            ShapedGlyph glyph = glyphs[i];
            advances[glyph.Index] += glyph.Advance * size;
            if (!starts[glyph.Index])
                advances[glyph.Index] += style.LetterSpacing;

            starts[glyph.Index] = true;
        }
    }
}
