using System.Buffers.Binary;
using Velmora.Engine.Drawing;

namespace Velmora.Data.Resources.Images;

/// <summary>Reads DDS pictures. Rows come in the order in which textures hold them, the bottom row first.</summary>
public static class DdsDecoder
{
    private const int PixelsStart = 128;
    private const int HasLevelCount = 0x20000;

    [Flags]
    private enum PixelFlags
    {
        Alpha = 0x1,
        AlphaOnly = 0x2,
        Code = 0x4,
        Rgb = 0x40,
        Luminance = 0x20000,
    }

    public static bool IsDds(ReadOnlySpan<byte> file) => file.StartsWith("DDS "u8);

    /// <summary>None for another kind of file or format; a damaged file is an error.</summary>
    /// <param name="file">The whole file.</param>
    /// <param name="skipLevels">How many of the largest levels are left out; the smallest one always stays.</param>
    public static Texture? Load(byte[] file, int skipLevels = 0)
    {
        if (!IsDds(file))
            return null;

        if (file.Length < PixelsStart)
            throw new InvalidDataException("The DDS file is cut off.");

        if (ReadWord(file, 4) != 124 || FormatOf(file) is not { } format)
            return null;

        int height = ReadWord(file, 12);
        int width = ReadWord(file, 16);
        int levelCount = (ReadWord(file, 8) & HasLevelCount) == 0
            ? 1
            : Math.Clamp(ReadWord(file, 28), 1, StoredPixels.MostLevels(width, height));

        int skipped = Math.Clamp(skipLevels, 0, levelCount - 1);
        List<ReadOnlyMemory<byte>> levels = SplitLevels(format, width, height, levelCount, PutInOrder(file));
        (width, height) = StoredPixels.LevelSize(width, height, skipped);
        return StoredPixels.ToTexture(format, width, height, levels[skipped..]);
    }

    private static TextureFormat? FormatOf(byte[] file)
    {
        var flags = (PixelFlags)ReadWord(file, 80);
        int bits = ReadWord(file, 88);
        if (flags.HasFlag(PixelFlags.Code))
        {
            ReadOnlySpan<byte> code = file.AsSpan(84, 4);
            return code.SequenceEqual("DXT1"u8) ? TextureFormat.Bc1 : code.SequenceEqual("DXT5"u8) ? TextureFormat.Bc3 : null;
        }

        if (!flags.HasFlag(PixelFlags.Rgb))
            return bits == 8 && flags.HasFlag(PixelFlags.AlphaOnly) != flags.HasFlag(PixelFlags.Luminance) ? TextureFormat.Alpha8 : null;

        uint alphaMask = flags.HasFlag(PixelFlags.Alpha) ? (uint)ReadWord(file, 104) : 0;
        return (bits, (uint)ReadWord(file, 92), (uint)ReadWord(file, 96), (uint)ReadWord(file, 100), alphaMask) switch
        {
            (24, 0xFF, 0xFF00, 0xFF0000, _) or (24, 0xFF0000, 0xFF00, 0xFF, _) => TextureFormat.Rgb24,
            (32, 0xFF, 0xFF00, 0xFF0000, _) or (32, 0xFF0000, 0xFF00, 0xFF, _) => TextureFormat.Rgba32,
            (16, 0xF800, 0x07E0, 0x001F, _) => TextureFormat.Rgb565,
            (16, 0x0F00, 0x00F0, 0x000F, 0xF000) => TextureFormat.Argb4444,

            // The packing tools name green and blue the wrong way round here.
            (16, 0xF000, 0x00F0, 0x0F00, 0x000F) => TextureFormat.Rgba4444,
            _ => null,
        };
    }

    /// <summary>A copy of the pixels with red first, and with full alpha where the file has only filling in its place.</summary>
    private static byte[] PutInOrder(byte[] file)
    {
        byte[] pixels = file[PixelsStart..];
        var flags = (PixelFlags)ReadWord(file, 80);
        int bits = ReadWord(file, 88);
        if (!flags.HasFlag(PixelFlags.Rgb) || flags.HasFlag(PixelFlags.Code) || bits < 24)
            return pixels;

        if (ReadWord(file, 92) == 0xFF0000)
            StoredPixels.SwapRedAndBlue(pixels, bits / 8);

        if (bits == 32 && !flags.HasFlag(PixelFlags.Alpha))
        {
            for (int i = 3; i < pixels.Length; i += 4)
                pixels[i] = 255;
        }

        return pixels;
    }

    private static List<ReadOnlyMemory<byte>> SplitLevels(TextureFormat format, int width, int height, int count, ReadOnlyMemory<byte> pixels)
    {
        var levels = new List<ReadOnlyMemory<byte>>();

        for (int i = 0; i < count; i++)
        {
            (int levelWidth, int levelHeight) = StoredPixels.LevelSize(width, height, i);
            long size = StoredPixels.SizeOf(format, levelWidth, levelHeight);
            levels.Add(pixels[..(int)Math.Min(size, pixels.Length)]);
            pixels = pixels[levels[i].Length..];
        }

        return levels;
    }

    private static int ReadWord(byte[] file, int at) => BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at));
}
