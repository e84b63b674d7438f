using BCnEncoder.Decoder;
using BCnEncoder.Shared;
using CommunityToolkit.HighPerformance;
using Velmora.Engine.Drawing;

namespace Velmora.Data.Resources.Images;

/// <summary>
/// Turns pixels as picture files store them, singly or in blocks, into the four bytes a pixel of a texture.
/// </summary>
internal static class StoredPixels
{
    private const int PixelSize = 4;

    private static readonly BcDecoder BcDecoder = new();

    private delegate void Unpacker(ReadOnlySpan<byte> stored, Span<byte> pixels);

    /// <summary>
    /// The smallest piece of a format: a pixel or a block of so many pixels a side, in so many bytes.
    /// Blocks are unpacked one by one, single pixels in rows.
    /// </summary>
    private readonly record struct Unit(int Side, int Size, Unpacker Unpack);

    /// <summary>Makes a texture of all sizes of a picture, the largest first. Each must be there as a whole.</summary>
    public static Texture? ToTexture(
        TextureFormat format, int width, int height, IReadOnlyList<ReadOnlyMemory<byte>> levels, int rowAlignment = 1)
    {
        if (width is <= 0 or > Texture.LongestSide || height is <= 0 or > Texture.LongestSide)
            return null;

        // The order of these blocks is only told for such sizes.
        if (PvrtcBlockWidth(format) is not null && !(int.IsPow2(width) && int.IsPow2(height)))
            return null;

        int total = 0;
        for (int i = 0; i < levels.Count; i++)
        {
            (int levelWidth, int levelHeight) = LevelSize(width, height, i);
            if (levels[i].Length < SizeOf(format, levelWidth, levelHeight, rowAlignment))
                throw new InvalidDataException($"{levelWidth} × {levelHeight} pixels need more than {levels[i].Length} bytes.");

            total += levelWidth * levelHeight * PixelSize;
        }

        byte[] pixels = new byte[total];
        Span<byte> free = pixels;
        for (int i = 0; i < levels.Count; i++)
        {
            (int levelWidth, int levelHeight) = LevelSize(width, height, i);
            int size = levelWidth * levelHeight * PixelSize;
            Unpack(format, levelWidth, levels[i].Span, free[..size], rowAlignment);
            free = free[size..];
        }

        return Texture.FromPixels("", width, height, pixels, levels.Count, format);
    }

    /// <summary>The size of a smaller form of the picture: each is half as wide and high as the one before.</summary>
    public static (int Width, int Height) LevelSize(int width, int height, int level) =>
        (Math.Max(1, width >> level), Math.Max(1, height >> level));

    /// <summary>How many bytes a picture takes in a file.</summary>
    public static long SizeOf(TextureFormat format, int width, int height, int rowAlignment = 1)
    {
        if (PvrtcBlockWidth(format) is { } blockWidth)
            return PvrtcPicture.SizeOf(blockWidth, width, height);

        Unit unit = Describe(format);
        return RowSize(unit, width, rowAlignment) * Count(height, unit.Side);
    }

    /// <summary>How many sizes a picture can have, down to a single pixel.</summary>
    public static int MostLevels(int width, int height) => 1 + int.Log2(Math.Max(1, Math.Max(width, height)));

    /// <summary>Turns pixels that begin with blue into ones that begin with red, and back.</summary>
    public static void SwapRedAndBlue(Span<byte> pixels, int pixelSize)
    {
        for (int i = 0; i + 2 < pixels.Length; i += pixelSize)
            (pixels[i], pixels[i + 2]) = (pixels[i + 2], pixels[i]);
    }

    private static void Unpack(TextureFormat format, int width, ReadOnlySpan<byte> stored, Span<byte> pixels, int rowAlignment)
    {
        if (PvrtcBlockWidth(format) is { } blockWidth)
        {
            new PvrtcPicture(stored, blockWidth, width, pixels.Length / PixelSize / width)
                .Unpack(pixels, width, isOpaque: format is TextureFormat.PvrtcRgb2 or TextureFormat.PvrtcRgb4);
            return;
        }

        Unit unit = Describe(format);
        int storedRow = (int)RowSize(unit, width, rowAlignment);
        int row = width * PixelSize;

        while (!pixels.IsEmpty)
        {
            if (unit.Side == 1)
                unit.Unpack(stored[..(width * unit.Size)], pixels[..row]);
            else
                UnpackBlocks(unit, stored, pixels, width);

            stored = stored[storedRow..];
            pixels = pixels[Math.Min(pixels.Length, unit.Side * row)..];
        }
    }

    /// <summary>One row of blocks; what stands out beyond the picture's edges falls away.</summary>
    private static void UnpackBlocks(Unit unit, ReadOnlySpan<byte> stored, Span<byte> pixels, int width)
    {
        Span<byte> block = stackalloc byte[unit.Side * unit.Side * PixelSize];
        int lineSize = width * PixelSize;

        for (int x = 0; x < width; x += unit.Side)
        {
            unit.Unpack(stored.Slice(x / unit.Side * unit.Size, unit.Size), block);
            int visible = Math.Min(unit.Side, width - x) * PixelSize;

            for (int y = 0; y < unit.Side && y * lineSize < pixels.Length; y++)
                block.Slice(y * unit.Side * PixelSize, visible).CopyTo(pixels[((y * lineSize) + (x * PixelSize))..]);
        }
    }

    private static long RowSize(Unit unit, int width, int alignment) =>
        Count(Count(width, unit.Side) * unit.Size, alignment) * alignment;

    private static long Count(long length, int part) => (length + part - 1) / part;

    /// <summary>How wide the blocks of a PVRTC format are; none for the other formats, whose pieces can be unpacked one by one.</summary>
    private static int? PvrtcBlockWidth(TextureFormat format) => format switch
    {
        TextureFormat.PvrtcRgb4 or TextureFormat.PvrtcRgba4 => 4,
        TextureFormat.PvrtcRgb2 or TextureFormat.PvrtcRgba2 => 8,
        _ => null,
    };

    private static Unit Describe(TextureFormat format) => format switch
    {
        TextureFormat.Rgba32 => new Unit(1, 4, (stored, pixels) => stored.CopyTo(pixels)),
        TextureFormat.Bgra32 => new Unit(1, 4, UnpackBgra),
        TextureFormat.Rgb24 => new Unit(1, 3, UnpackRgb),
        TextureFormat.Alpha8 => new Unit(1, 1, UnpackAlpha),
        TextureFormat.Rgb565 => new Unit(1, 2, UnpackRgb565),
        TextureFormat.Rgba4444 => new Unit(1, 2, (stored, pixels) => UnpackNibbles(stored, pixels, 12, 8, 4, 0)),
        TextureFormat.Argb4444 => new Unit(1, 2, (stored, pixels) => UnpackNibbles(stored, pixels, 8, 4, 0, 12)),
        TextureFormat.Bc1 => new Unit(4, 8, (stored, pixels) => UnpackBc(stored, pixels, CompressionFormat.Bc1WithAlpha)),
        TextureFormat.Bc3 => new Unit(4, 16, (stored, pixels) => UnpackBc(stored, pixels, CompressionFormat.Bc3)),
        TextureFormat.Etc1Rgb or TextureFormat.Etc2Rgb => new Unit(4, 8, EtcBlock.UnpackRgb),
        TextureFormat.Etc2RgbA1 => new Unit(4, 8, EtcBlock.UnpackRgbA1),
        TextureFormat.Etc2Rgba8 => new Unit(4, 16, EtcBlock.UnpackRgba8),
        _ => throw new NotSupportedException($"Pictures in the format {format} cannot be read."),
    };

    private static void UnpackBgra(ReadOnlySpan<byte> stored, Span<byte> pixels)
    {
        stored.CopyTo(pixels);
        SwapRedAndBlue(pixels, PixelSize);
    }

    private static void UnpackRgb(ReadOnlySpan<byte> stored, Span<byte> pixels)
    {
        for (int from = 0, to = 0; from < stored.Length; from += 3, to += PixelSize)
            Write(pixels[to..], stored[from], stored[from + 1], stored[from + 2], 255);
    }

    /// <summary>Shapes in plain white, to be coloured by whoever draws them.</summary>
    private static void UnpackAlpha(ReadOnlySpan<byte> stored, Span<byte> pixels)
    {
        for (int i = 0; i < stored.Length; i++)
            Write(pixels[(i * PixelSize)..], 255, 255, 255, stored[i]);
    }

    private static void UnpackRgb565(ReadOnlySpan<byte> stored, Span<byte> pixels)
    {
        for (int from = 0, to = 0; from < stored.Length; from += 2, to += PixelSize)
        {
            int value = stored[from] | (stored[from + 1] << 8);
            Write(pixels[to..], (value >> 11) * 255 / 31, ((value >> 5) & 63) * 255 / 63, (value & 31) * 255 / 31, 255);
        }
    }

    /// <summary>Reads four channels of four bits each, by how far they are shifted.</summary>
    private static void UnpackNibbles(ReadOnlySpan<byte> stored, Span<byte> pixels, int red, int green, int blue, int alpha)
    {
        for (int from = 0, to = 0; from < stored.Length; from += 2, to += PixelSize)
        {
            int value = stored[from] | (stored[from + 1] << 8);
            Write(pixels[to..], ((value >> red) & 15) * 17, ((value >> green) & 15) * 17, ((value >> blue) & 15) * 17, ((value >> alpha) & 15) * 17);
        }
    }

    private static void UnpackBc(ReadOnlySpan<byte> stored, Span<byte> pixels, CompressionFormat format) =>
        BcDecoder.DecodeBlock(stored, format, pixels.Cast<byte, ColorRgba32>().AsSpan2D(4, 4));

    private static void Write(Span<byte> pixel, int red, int green, int blue, int alpha)
    {
        pixel[0] = (byte)red;
        pixel[1] = (byte)green;
        pixel[2] = (byte)blue;
        pixel[3] = (byte)alpha;
    }
}
