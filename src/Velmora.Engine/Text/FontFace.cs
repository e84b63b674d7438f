using System.Text;
using HarfBuzzSharp;
using SkiaSharp;

namespace Velmora.Engine.Text;

/// <summary>One family in one weight. Measures are in ems, so that they hold at every size.</summary>
public sealed class FontFace
{
    private const char MissingSign = '□';

    private static readonly Feature[] Features = [new(Tag.Parse("liga"), 0), new(Tag.Parse("clig"), 0)];

    private readonly SKTypeface typeface;
    private readonly Font shaper;
    private readonly float unit;
    private readonly ushort missing;
    private readonly float missingAdvance;
    private float thickness;

    internal FontFace(string path)
    {
        typeface = SKTypeface.FromFile(path) ?? throw new InvalidDataException($"{path} is no font.");

        using var face = new Face(ReadTable);
        shaper = new Font(face);
        shaper.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        unit = 1f / face.UnitsPerEm;

        using SKFont em = typeface.ToFont(1);
        Ascent = -em.Metrics.Ascent;
        Descent = em.Metrics.Descent;
        Stroke = em.GetGlyphPath(typeface.GetGlyph('l'))?.TightBounds.Width ?? 0;
        missing = typeface.GetGlyph(MissingSign);
        missingAdvance = em.GetGlyphWidths([missing])[0];
    }

    public int Weight => typeface.FontWeight;

    /// <summary>From the baseline up to the top of a line.</summary>
    public float Ascent { get; }

    /// <summary>From the baseline down to the bottom of a line.</summary>
    public float Descent { get; }

    /// <summary>How thick an upright stroke is.</summary>
    internal float Stroke { get; }

    public bool Has(Rune letter) => typeface.ContainsGlyph(letter.Value);

    /// <summary>The same letters with heavier strokes, for a family that lacks a weight.</summary>
    internal FontFace Thicken(float ems)
    {
        var heavier = (FontFace)MemberwiseClone();
        heavier.thickness = ems;
        return heavier;
    }

    /// <summary>Shaping takes a small part of the file only, and the outlines are none of it.</summary>
    private unsafe Blob? ReadTable(Face face, Tag tag)
    {
        if (!typeface.TryGetTableData(tag, out byte[] table))
            return null;

        fixed (byte* start = table)
            return new Blob((nint)start, table.Length, MemoryMode.Duplicate);
    }

    /// <summary>
    /// Turns letters into glyphs with kerning and combined accents. Ligatures stay off: a caret can stand between any two
    /// letters. A letter that the font lacks becomes an empty square.
    /// </summary>
    internal void Shape(string text, int start, int length, HarfBuzzSharp.Buffer buffer, List<ShapedGlyph> glyphs)
    {
        buffer.ClearContents();
        buffer.AddUtf16(text, start, length);
        buffer.GuessSegmentProperties();
        buffer.Direction = Direction.LeftToRight;
        shaper.Shape(buffer, Features);

        ReadOnlySpan<GlyphInfo> infos = buffer.GetGlyphInfoSpan();
        ReadOnlySpan<GlyphPosition> positions = buffer.GetGlyphPositionSpan();
        float pen = 0;
        for (int i = 0; i < infos.Length; i++)
        {
            ref readonly GlyphPosition at = ref positions[i];
            if (i > 0 && infos[i].Cluster != infos[i - 1].Cluster)
                pen = 0;

            bool isMissing = infos[i].Codepoint == 0;
            ushort id = isMissing ? missing : (ushort)infos[i].Codepoint;
            float advance = isMissing ? missingAdvance : at.XAdvance * unit;
            glyphs.Add(new ShapedGlyph(this, id, (int)infos[i].Cluster, advance, pen + (at.XOffset * unit), at.YOffset * unit, isMissing));
            pen += advance;
        }
    }

    /// <summary>A glyph's outline at a size in pixels, y down from the baseline; null for blanks.</summary>
    internal SKPath? Outline(ushort glyph, float size)
    {
        using var font = new SKFont(typeface, size) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        SKPath? outline = font.GetGlyphPath(glyph);
        if (outline is null || thickness == 0)
            return outline;

        using var pen = new SKPaint
        {
            Style = SKPaintStyle.StrokeAndFill,
            StrokeWidth = thickness * size,
            StrokeJoin = SKStrokeJoin.Round,
        };
        using SKPath thin = outline;
        return pen.GetFillPath(thin);
    }
}

/// <summary>
/// A glyph as the font places it, in ems: <see cref="Index"/> is the letter that it belongs to, the offsets count from
/// where that letter begins. One that is missing is the sign for that.
/// </summary>
internal readonly record struct ShapedGlyph(FontFace Face, ushort Id, int Index, float Advance, float OffsetX, float OffsetY, bool IsMissing);
