using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;
using Velmora.Engine.Drawing;

namespace Velmora.Engine.Text.Glyphs;

/// <summary>A glyph at the size in pixels that it is shown at, begun at a quarter of a pixel.</summary>
internal readonly record struct GlyphKey(FontFace Face, ushort Id, float Size, int Quarter, bool Slanted);

/// <summary>Where a glyph lies on its page, and where its lower left corner lies from the pen, all in pixels.</summary>
internal readonly record struct GlyphImage(int X, int Y, int Width, int Height, int Left, int Bottom);

/// <summary>A white picture with drawn glyphs in its alpha. It only fills up; <see cref="Clear"/> forgets them all.</summary>
internal sealed unsafe class GlyphPage
{
    public const int LargestSide = 2048;

    /// <summary>The largest size of letters in pixels; the widest of them are a little wider than that.</summary>
    public const int LargestSize = 320;

    /// <summary>Pixels that a glyph may be wide and high.</summary>
    private const int LargestGlyph = 512;

    /// <summary>An empty pixel around each glyph keeps smoothing from reaching its neighbours.</summary>
    private const int Border = 1;

    private const float Slant = 0.2f;

    private const uint TransparentWhite = 0x00FFFFFF;

    /// <summary>One glyph is drawn here before it goes to its place.</summary>
    private static readonly byte[] Coverage = GC.AllocateArray<byte>(LargestGlyph * LargestGlyph, pinned: true);
    private static readonly SKSurface Sheet = SKSurface.Create(
        new SKImageInfo(LargestGlyph, LargestGlyph, SKColorType.Alpha8, SKAlphaType.Premul), (nint)Unsafe.AsPointer(ref Coverage[0]), LargestGlyph);
    private static readonly SKPaint Ink = new() { IsAntialias = true };

    private readonly Dictionary<GlyphKey, GlyphImage> images = [];
    private readonly List<Shelf> shelves = [];

    public GlyphPage(int side)
    {
        Side = side;
        Texture = Texture.FromPixels("glyphs", side, side, new byte[side * side * 4])!;
        Clear();
    }

    public int Side { get; }

    public Texture Texture { get; }

    /// <summary>The frame that last drew from this page.</summary>
    public long LastUse { get; set; }

    /// <summary>Grows each time that the page forgets, so that whoever holds places on it notices.</summary>
    public int Version { get; private set; }

    public GlyphImage this[in GlyphKey key] => images[key];

    /// <summary>Makes sure that all glyphs are here; false if there is no room for them.</summary>
    public bool TryAdd(ReadOnlySpan<GlyphKey> keys)
    {
        foreach (GlyphKey key in keys)
        {
            if (!images.ContainsKey(key) && !TryDraw(key))
                return false;
        }

        return true;
    }

    public void Clear()
    {
        images.Clear();
        shelves.Clear();
        Version++;

        MemoryMarshal.Cast<byte, uint>(Texture.Pixels.AsSpan()).Fill(TransparentWhite);
        Texture.Changed(new PixelArea(0, 0, Side, Side));
    }

    private bool TryDraw(in GlyphKey key)
    {
        using SKPath? outline = key.Face.Outline(key.Id, key.Size);
        if (outline is null || outline.IsEmpty)
        {
            images.Add(key, default);
            return true;
        }

        // From the font's y down to the page's y up, slanted about the baseline.
        outline.Transform(new SKMatrix(1, key.Slanted ? -Slant : 0, key.Quarter / 4f, 0, -1, 0, 0, 0, 1));
        SKRect bounds = outline.TightBounds;
        int left = (int)MathF.Floor(bounds.Left) - Border;
        int bottom = (int)MathF.Floor(bounds.Top) - Border;
        int width = (int)MathF.Ceiling(bounds.Right) + Border - left;
        int height = (int)MathF.Ceiling(bounds.Bottom) + Border - bottom;
        if (width > LargestGlyph || height > LargestGlyph || FindRoom(width, height) is not var (x, y))
            return false;

        outline.Offset(-left, -bottom);
        Sheet.Canvas.Clear();
        Sheet.Canvas.DrawPath(outline, Ink);
        for (int row = 0; row < height; row++)
        {
            for (int column = 0; column < width; column++)
                Texture.Pixels[((((y + row) * Side) + x + column) * 4) + 3] = Coverage[(row * LargestGlyph) + column];
        }

        Texture.Changed(new PixelArea(x, y, x + width, y + height));
        images.Add(key, new GlyphImage(x, y, width, height, left, bottom));
        return true;
    }

    /// <summary>Glyphs stand on shelves of about their height.</summary>
    private (int X, int Y)? FindRoom(int width, int height)
    {
        int shelfHeight = (height + 7) / 8 * 8;
        int index = shelves.FindIndex(shelf => shelf.Height == shelfHeight && shelf.Used + width <= Side);
        if (index < 0)
        {
            int bottom = shelves.Count == 0 ? 0 : shelves[^1].Bottom + shelves[^1].Height;
            if (bottom + shelfHeight > Side)
                return null;

            index = shelves.Count;
            shelves.Add(new Shelf(bottom, shelfHeight, 0));
        }

        Shelf found = shelves[index];
        shelves[index] = found with { Used = found.Used + width };
        return (found.Used, found.Bottom);
    }

    private readonly record struct Shelf(int Bottom, int Height, int Used);
}
