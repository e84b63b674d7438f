using System.Buffers.Binary;
using SkiaSharp;

namespace Velmora.Engine.Drawing;

/// <summary>Where the first pixel of a picture file belongs. Phones keep photos as the camera was held, and say in the file how to turn them.</summary>
internal static class PictureOrigin
{
    public static SKEncodedOrigin Find(SKCodec codec, ReadOnlySpan<byte> file) =>
        codec.EncodedFormat is SKEncodedImageFormat.Png ? FindInPng(file) : codec.EncodedOrigin;

    /// <summary>Whether the upright picture is as wide as the stored one is high.</summary>
    public static bool IsOnSide(SKEncodedOrigin origin) => origin >= SKEncodedOrigin.LeftTop;

    /// <summary>Brings the pixels of a picture that is stored with this width into their upright order.</summary>
    public static void TurnUpright(Span<uint> pixels, int storedWidth, SKEncodedOrigin origin)
    {
        if (origin is SKEncodedOrigin.TopLeft)
            return;

        bool startsRight = origin is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightBottom or SKEncodedOrigin.LeftBottom;
        bool startsBelow = origin is SKEncodedOrigin.BottomRight or SKEncodedOrigin.BottomLeft or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom;
        int first = (startsRight ? storedWidth - 1 : 0) + (startsBelow ? pixels.Length - storedWidth : 0);
        int width = storedWidth;
        (int step, int line) = (startsRight ? -1 : 1, startsBelow ? -storedWidth : storedWidth);
        if (IsOnSide(origin))
            (width, step, line) = (pixels.Length / storedWidth, line, step);

        uint[] stored = pixels.ToArray();
        for (int start = 0; start < pixels.Length; start += width, first += line)
        {
            for (int x = 0; x < width; x++)
                pixels[start + x] = stored[first + (x * step)];
        }
    }

    /// <summary>The library does not look for it in these files.</summary>
    private static SKEncodedOrigin FindInPng(ReadOnlySpan<byte> file) =>
        PictureHead.FindPngPiece(file, "eXIf"u8) is { } start ? ReadNotes(file[start..]) : SKEncodedOrigin.TopLeft;

    /// <summary>Finds the note on the origin among those of the camera, which are a list of numbered values.</summary>
    private static SKEncodedOrigin ReadNotes(ReadOnlySpan<byte> notes)
    {
        const int Head = 8;
        const int NoteSize = 12;
        const int OriginNote = 0x0112;
        if (notes.Length < Head)
            return SKEncodedOrigin.TopLeft;

        bool isLittle = notes[0] == 'I';
        uint list = isLittle ? BinaryPrimitives.ReadUInt32LittleEndian(notes[4..]) : BinaryPrimitives.ReadUInt32BigEndian(notes[4..]);
        if (list > notes.Length - 2)
            return SKEncodedOrigin.TopLeft;

        int count = Number(notes[(int)list..]);
        for (notes = notes[((int)list + 2)..]; count > 0 && notes.Length >= NoteSize; count--, notes = notes[NoteSize..])
        {
            if (Number(notes) == OriginNote && Number(notes[8..]) is >= 1 and <= 8 and var origin)
                return (SKEncodedOrigin)origin;
        }

        return SKEncodedOrigin.TopLeft;

        int Number(ReadOnlySpan<byte> bytes) =>
            isLittle ? BinaryPrimitives.ReadUInt16LittleEndian(bytes) : BinaryPrimitives.ReadUInt16BigEndian(bytes);
    }
}
