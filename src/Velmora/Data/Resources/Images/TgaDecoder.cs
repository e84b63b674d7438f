using System.Buffers.Binary;
using Velmora.Engine.Drawing;

namespace Velmora.Data.Resources.Images;

/// <summary>Reads TGA pictures of 24 and 32 bits a pixel, plain or packed in runs.</summary>
public static class TgaDecoder
{
    private const int HeaderSize = 18;
    private const int LongestRun = 128;

    /// <summary>The format has no mark of its own: a picture is known by a header that names no colour map.</summary>
    public static bool IsTga(ReadOnlySpan<byte> file) =>
        file.Length >= HeaderSize
        && file[1] == 0
        && !file[3..8].ContainsAnyExcept((byte)0)
        && file[16] is 8 or 24 or 32;

    /// <summary>None for another kind of file, and for pictures of 8 bits a pixel; a damaged file is an error.</summary>
    public static Texture? Load(byte[] file)
    {
        if (!IsTga(file))
            return null;

        int width = BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(12));
        int height = BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(14));
        int pixelSize = file[16] / 8;
        bool isPacked = file[2] is 9 or 10 or 11;
        bool isTopRowFirst = (file[17] & 0x20) != 0;

        if (pixelSize == 1)
        {
            Log.Info("error: 8bit tga are not supported yet");
            return null;
        }

        if (width > Texture.LongestSide || height > Texture.LongestSide)
            return null;

        ReadOnlySpan<byte> stored = file.AsSpan(Math.Min(file.Length, HeaderSize + file[0]));
        byte[] pixels = isPacked ? UnpackRuns(stored, width * height, pixelSize) : Take(stored, width * height * pixelSize);

        if (isTopRowFirst)
            Texture.FlipRows(pixels, width * pixelSize);

        if (pixelSize == 3)
            StoredPixels.SwapRedAndBlue(pixels, pixelSize);

        return StoredPixels.ToTexture(pixelSize == 3 ? TextureFormat.Rgb24 : TextureFormat.Bgra32, width, height, [pixels]);
    }

    private static byte[] Take(ReadOnlySpan<byte> stored, int size) =>
        stored.Length >= size ? stored[..size].ToArray() : throw CutOff();

    /// <summary>Each run begins with its length: of one pixel repeated, or of as many pixels that follow.</summary>
    private static byte[] UnpackRuns(ReadOnlySpan<byte> stored, int count, int pixelSize)
    {
        // The shortest file for so many pixels; a shorter one must not claim the memory of a large picture.
        if (stored.Length < (long)count / LongestRun * (1 + pixelSize))
            throw CutOff();

        byte[] pixels = new byte[count * pixelSize];
        for (int done = 0; done < pixels.Length;)
        {
            if (stored.IsEmpty)
                throw CutOff();

            bool isRepeated = (stored[0] & 0x80) != 0;
            int runSize = ((stored[0] & 0x7F) + 1) * pixelSize;
            int storedSize = isRepeated ? pixelSize : runSize;
            stored = stored[1..];
            if (stored.Length < storedSize || runSize > pixels.Length - done)
                throw CutOff();

            for (int i = 0; i < runSize; i += storedSize)
                stored[..storedSize].CopyTo(pixels.AsSpan(done + i));

            stored = stored[storedSize..];
            done += runSize;
        }

        return pixels;
    }

    private static InvalidDataException CutOff() => new("The TGA file does not hold as many pixels as it says.");
}
