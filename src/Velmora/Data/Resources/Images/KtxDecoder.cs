using System.Buffers.Binary;
using Velmora.Engine.Drawing;

namespace Velmora.Data.Resources.Images;

/// <summary>Reads KTX 1.1 pictures. Rows come in the order in which textures hold them, the bottom row first.</summary>
public static class KtxDecoder
{
    private const int HeaderSize = 64;

    /// <summary>The start of every row lies on a multiple of four bytes.</summary>
    private const int RowAlignment = 4;

    private static ReadOnlySpan<byte> Identifier => [0xAB, 0x4B, 0x54, 0x58, 0x20, 0x31, 0x31, 0xBB, 0x0D, 0x0A, 0x1A, 0x0A];

    public static bool IsKtx(ReadOnlySpan<byte> file) => file.StartsWith(Identifier);

    /// <summary>None for another kind of file or format; a damaged file is an error.</summary>
    public static Texture? Load(byte[] file)
    {
        if (!IsKtx(file))
            return null;

        if (file.Length < HeaderSize)
            throw CutOff();

        if (ReadWord(12) != 0x04030201 || FormatOf(ReadWord(28)) is not { } format)
            return null;

        int width = ReadWord(36);
        int height = ReadWord(40);
        bool isOnePicture = ReadWord(44) <= 1 && ReadWord(48) == 0 && ReadWord(52) <= 1;
        if (!isOnePicture)
            return null;

        // No level at all stands for one whose smaller sizes the reader makes.
        int levelCount = Math.Clamp(ReadWord(56), 1, StoredPixels.MostLevels(width, height));
        var levels = new List<ReadOnlyMemory<byte>>();
        long offset = HeaderSize + (long)Math.Max(0, ReadWord(60));
        while (levels.Count < levelCount)
        {
            if (offset > file.Length - sizeof(int))
                throw CutOff();

            int size = ReadWord((int)offset);
            offset += sizeof(int);
            if (size < 0 || size > file.Length - offset)
                throw CutOff();

            levels.Add(file.AsMemory((int)offset, size));
            offset += size;
        }

        return StoredPixels.ToTexture(format, width, height, levels, RowAlignment);

        int ReadWord(int at) => BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at));
    }

    private static TextureFormat? FormatOf(int glInternalFormat) => glInternalFormat switch
    {
        0x1907 => TextureFormat.Rgb24,
        0x1908 => TextureFormat.Rgba32,
        0x8D62 => TextureFormat.Rgb565,
        0x8056 => TextureFormat.Rgba4444,
        0x83F1 => TextureFormat.Bc1,
        0x83F3 => TextureFormat.Bc3,
        0x8D64 => TextureFormat.Etc1Rgb,
        0x9274 => TextureFormat.Etc2Rgb,
        0x9276 => TextureFormat.Etc2RgbA1,
        0x9278 => TextureFormat.Etc2Rgba8,
        0x8C00 => TextureFormat.PvrtcRgb4,
        0x8C01 => TextureFormat.PvrtcRgb2,
        0x8C02 => TextureFormat.PvrtcRgba4,
        0x8C03 => TextureFormat.PvrtcRgba2,
        _ => null,
    };

    private static InvalidDataException CutOff() => new("The KTX file is cut off.");
}
