using System.Buffers.Binary;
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
        using SKData data = SKData.CreateCopy(file);
        using SKCodec? codec = SKCodec.Create(data);
        if (codec is null || codec.Info.Width > Texture.LongestSide || codec.Info.Height > Texture.LongestSide)
            return null;

        long pixelCount = (long)codec.Info.Width * codec.Info.Height;
        bool isUsual = codec.EncodedFormat is SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg or SKEncodedImageFormat.Bmp;
        if (pixelCount > MostPixels || (isUsual && pixelCount > (long)file.Length * MostPixelsInByte))
            return null;

        // Never multiplied by alpha: some pictures carry data in it.
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        byte[] pixels = new byte[info.BytesSize];
        unsafe
        {
            fixed (byte* start = pixels)
            {
                if (codec.GetPixels(info, (nint)start) is not SKCodecResult.Success)
                    return null;
            }
        }

        Texture.FlipRows(pixels, info.RowBytes);
        if (codec.EncodedFormat is SKEncodedImageFormat.Bmp)
            TakeUndeclaredAlpha(file, pixels, info.Width);

        return (info.Width, info.Height, pixels);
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
