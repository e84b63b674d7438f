using System.Buffers.Binary;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Velmora.Engine.Drawing;

/// <summary>Reads picture files into raw pixels, bottom row first, and writes them.</summary>
internal static class PictureFile
{
    private const int PixelSize = 4;

    /// <summary>The most that the usual formats put into a byte. A shorter file must not claim the memory of a large picture.</summary>
    private const int MostPixelsInByte = 8 * 1032;

    private const long MostPixels = 8192 * 8192;

    public static (int Width, int Height, byte[] Pixels)? Read(byte[] file)
    {
        using SKCodec? codec = Open(file);
        if (codec is null)
            return null;

        long pixelCount = (long)codec.Info.Width * codec.Info.Height;
        bool isUsual = codec.EncodedFormat is SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg or SKEncodedImageFormat.Bmp;
        if (pixelCount > MostPixels || (isUsual && pixelCount > (long)file.Length * MostPixelsInByte))
            return null;

        // Never multiplied by alpha: some pictures carry data in it.
        byte[] pixels = new byte[pixelCount * PixelSize];
        if (!Read(codec, file, SKAlphaType.Unpremul, pixels))
            return null;

        if (codec.EncodedFormat is SKEncodedImageFormat.Bmp)
            TakeUndeclaredAlpha(file, pixels, codec.Info.Width);

        (int width, int height) = FindSize(codec, file);
        return (width, height, pixels);
    }

    /// <summary>
    /// The size that a file's head tells; false when there is no such picture, or its end is missing, or it can only be
    /// understood as a whole.
    /// </summary>
    public static bool ReadSize(byte[] file, out int width, out int height)
    {
        using SKCodec? codec = Open(file);
        (width, height) = codec is null ? default : FindSize(codec, file);
        return codec?.EncodedFormat switch
        {
            SKEncodedImageFormat.Png => file.AsSpan()[^12..].IndexOf("IEND"u8) >= 0,
            SKEncodedImageFormat.Jpeg => file is [.., 0xFF, 0xD9],
            _ => false,
        };
    }

    /// <summary>Reads into memory of the right size; false when the picture is damaged, and parts are missing.</summary>
    public static bool Read(byte[] file, Span<uint> pixels, bool isMultiplied)
    {
        using SKCodec? codec = Open(file);
        return codec is not null && Read(codec, file, isMultiplied ? SKAlphaType.Premul : SKAlphaType.Unpremul, MemoryMarshal.AsBytes(pixels));
    }

    public static void WritePng(string path, int width, int height, byte[] pixels)
    {
        byte[] rows = (byte[])pixels.Clone();
        Texture.FlipRows(rows, width * PixelSize);
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using SKImage image = SKImage.FromPixelCopy(info, rows);
        using SKData data = image.Encode(SKEncodedImageFormat.Png, 100);
        using FileStream file = File.Create(path);
        data.SaveTo(file);
    }

    private static SKCodec? Open(byte[] file)
    {
        using SKData data = SKData.CreateCopy(file);
        SKCodec? codec = SKCodec.Create(data);
        if (codec is null || (codec.Info.Width <= Texture.LongestSide && codec.Info.Height <= Texture.LongestSide))
            return codec;

        codec.Dispose();
        return null;
    }

    private static (int Width, int Height) FindSize(SKCodec codec, byte[] file) =>
        PictureOrigin.IsOnSide(PictureOrigin.Find(codec, file)) ? (codec.Info.Height, codec.Info.Width) : (codec.Info.Width, codec.Info.Height);

    private static unsafe bool Read(SKCodec codec, byte[] file, SKAlphaType alpha, Span<byte> pixels)
    {
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, alpha);
        fixed (byte* start = pixels)
        {
            bool isWhole = codec.GetPixels(info, (nint)start) is SKCodecResult.Success;
            PictureOrigin.TurnUpright(MemoryMarshal.Cast<byte, uint>(pixels), info.Width, PictureOrigin.Find(codec, file));
            Texture.FlipRows(pixels, FindSize(codec, file).Width * PixelSize);
            return isWhole;
        }
    }

    /// <summary>
    /// Many programs write alpha into the fourth byte of plain 32-bit bitmaps, where the format has only filling.
    /// It is taken for alpha as soon as one pixel has some.
    /// </summary>
    private static void TakeUndeclaredAlpha(byte[] file, byte[] pixels, int width)
    {
        const int HeaderEnd = 34;
        if (file.Length < HeaderEnd || BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(14)) < 40)
            return;

        short bits = BinaryPrimitives.ReadInt16LittleEndian(file.AsSpan(28));
        int compression = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(30));
        int start = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(10));
        if (bits != 32 || compression != 0 || start < HeaderEnd || start > file.Length - pixels.Length)
            return;

        ReadOnlySpan<byte> source = file.AsSpan(start, pixels.Length);
        if (!HasAlpha(source))
            return;

        // A negative height stands for rows from the top.
        bool isFromTop = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(22)) < 0;
        int row = width * PixelSize;
        for (int at = PixelSize - 1; at < pixels.Length; at += PixelSize)
        {
            int line = at / row;
            int sourceLine = isFromTop ? (pixels.Length / row) - 1 - line : line;
            pixels[at] = source[(sourceLine * row) + (at % row)];
        }
    }

    private static bool HasAlpha(ReadOnlySpan<byte> pixels)
    {
        for (int i = PixelSize - 1; i < pixels.Length; i += PixelSize)
        {
            if (pixels[i] != 0)
                return true;
        }

        return false;
    }
}
