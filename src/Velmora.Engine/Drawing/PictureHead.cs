using System.Buffers.Binary;

namespace Velmora.Engine.Drawing;

/// <summary>What can be said of a picture file without reading its pixels.</summary>
public static class PictureHead
{
    /// <summary>No graphics card is sure to take a longer side.</summary>
    public const int LongestSide = 16384;

    /// <summary>How the names of pictures end.</summary>
    public static string[] Endings { get; } = [".png", ".jpg", ".jpeg", ".bmp"];

    private const byte JpegMark = 0xFF;
    private const byte JpegEnd = 0xD9;
    private const byte JpegPixels = 0xDA;

    /// <summary>Why a file cannot be shown; none when nothing in its head speaks against it.</summary>
    public static string? FindMistake(ReadOnlySpan<byte> file)
    {
        (int Width, int Height)? size = file switch
        {
            [0x89, (byte)'P', (byte)'N', (byte)'G', ..] => ReadPng(file),
            [JpegMark, 0xD8, JpegMark, ..] => ReadJpeg(file),
            [(byte)'B', (byte)'M', ..] => ReadBmp(file),
            _ when IsOfRareKind(file) => (1, 1),
            _ => (0, 0),
        };
        return size switch
        {
            null => "is a damaged picture: a part of the file is missing.",
            (0, 0) => "is no picture of a kind that the game can show, such as png or jpg.",
            ( > LongestSide, _) or (_, > LongestSide) =>
                $"is {size.Value.Width} × {size.Value.Height} pixels large, and no side of a picture can have more than {LongestSide}.",
            _ => null,
        };
    }

    /// <summary>Other kinds that can be shown, and packed files, which have to be read to say more.</summary>
    public static bool IsOfRareKind(ReadOnlySpan<byte> file) => file switch
    {
        [(byte)'G', (byte)'I', (byte)'F', ..] or [(byte)'R', (byte)'I', (byte)'F', (byte)'F', ..] => true,
        [(byte)'D', (byte)'D', (byte)'S', ..] or [0xAB, (byte)'K', (byte)'T', (byte)'X', ..] or [(byte)'Q', (byte)'A', (byte)'D', (byte)'P', ..] => true,

        // A TGA file has no mark of its own, only a head that names no colour map.
        [_, 0, _, 0, 0, 0, 0, 0, ..] => true,
        _ => false,
    };

    /// <summary>Where the contents of a piece of a png begin; none where the file ends before it. Each piece tells its length in front of its name.</summary>
    internal static int? FindPngPiece(ReadOnlySpan<byte> file, ReadOnlySpan<byte> name)
    {
        // The first one only has the size.
        const int SecondPiece = 33;
        const int PieceFrame = 12;
        for (long start = SecondPiece; start + PieceFrame <= file.Length;)
        {
            ReadOnlySpan<byte> piece = file[(int)start..];
            if (piece[4..].StartsWith(name))
                return (int)start + 8;

            start += PieceFrame + BinaryPrimitives.ReadUInt32BigEndian(piece);
        }

        return null;
    }

    /// <summary>The first piece has the size, and the last one is called so.</summary>
    private static (int Width, int Height)? ReadPng(ReadOnlySpan<byte> file) => FindPngPiece(file, "IEND"u8) is null
        ? null
        : (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));

    /// <summary>Pieces with their lengths lead to the pixels, behind which an end mark stands.</summary>
    private static (int Width, int Height)? ReadJpeg(ReadOnlySpan<byte> file)
    {
        (int Width, int Height)? size = null;
        int start = 2;
        while (file[start..] is [JpegMark, var kind, _, _, ..] piece)
        {
            if (kind == JpegPixels)
                return piece.IndexOf([JpegMark, JpegEnd]) > 0 ? size : null;

            // The size stands in the piece that says how the pixels are packed; three kinds between those are something else.
            if (kind is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC) && piece.Length > 9)
                size = (BinaryPrimitives.ReadUInt16BigEndian(piece[7..]), BinaryPrimitives.ReadUInt16BigEndian(piece[5..]));

            // Marks can be filled up.
            start += kind == JpegMark ? 1 : 2 + BinaryPrimitives.ReadUInt16BigEndian(piece[2..]);
            if (start > file.Length)
                return null;
        }

        return null;
    }

    private static (int Width, int Height)? ReadBmp(ReadOnlySpan<byte> file)
    {
        const int HeadEnd = 26;
        const int OldHead = 12;
        if (file.Length <= HeadEnd || BinaryPrimitives.ReadUInt32LittleEndian(file[10..]) >= file.Length)
            return null;

        return file[14] == OldHead
            ? (BinaryPrimitives.ReadUInt16LittleEndian(file[18..]), BinaryPrimitives.ReadUInt16LittleEndian(file[20..]))
            : (BinaryPrimitives.ReadInt32LittleEndian(file[18..]), Math.Abs(BinaryPrimitives.ReadInt32LittleEndian(file[22..])));
    }
}
