using System.Buffers.Binary;
using System.Runtime.Intrinsics;

namespace Velmora.Data.Resources.Images;

/// <summary>
/// Unpacks a picture in one of the published PVRTC formats. Each block has a pixel of two small pictures, which are both drawn out
/// to the full size, and says for its own pixels how much of either shows there. So no block can be unpacked without its neighbours.
/// </summary>
internal sealed class PvrtcPicture
{
    private const int BlockHeight = 4;
    private const int BlockSize = 8;

    /// <summary>Half of each small picture shows, and the pixel is transparent.</summary>
    private const int Hole = -4;

    private readonly int blockWidth;
    private readonly int columns;
    private readonly int rows;
    private readonly ulong[] blocks;

    /// <summary>Four channels of the first small picture, then four of the second one.</summary>
    private readonly Vector256<int>[] colors;

    /// <param name="stored">The blocks as the file has them.</param>
    /// <param name="blockWidth">4 where a pixel takes four bits, 8 where it takes two.</param>
    /// <param name="width">In pixels, a power of two like the height.</param>
    /// <param name="height">In pixels.</param>
    public PvrtcPicture(ReadOnlySpan<byte> stored, int blockWidth, int width, int height)
    {
        this.blockWidth = blockWidth;
        (columns, rows) = CountBlocks(blockWidth, width, height);
        blocks = new ulong[columns * rows];
        for (int i = 0; i < blocks.Length; i++)
            blocks[i] = BinaryPrimitives.ReadUInt64LittleEndian(stored[(PlaceInFile(i % columns, i / columns) * BlockSize)..]);

        colors = Array.ConvertAll(blocks, ReadColors);
    }

    /// <summary>What two bits say of the second small picture: how many eighths of it show.</summary>
    private static ReadOnlySpan<sbyte> Shares => [0, 3, 5, 8];

    private static ReadOnlySpan<sbyte> SharesWithHole => [0, 4, Hole, 8];

    /// <summary>How many bytes a picture takes in a file.</summary>
    public static long SizeOf(int blockWidth, int width, int height)
    {
        (int columns, int rows) = CountBlocks(blockWidth, width, height);
        return (long)columns * rows * BlockSize;
    }

    /// <summary>Writes four bytes for each pixel.</summary>
    public void Unpack(Span<byte> pixels, int width, bool isOpaque)
    {
        for (int y = 0; !pixels.IsEmpty; y++)
        {
            for (int x = 0; x < width; x++)
            {
                int share = FindShare(x, y);
                int eighths = Math.Abs(share);
                Vector256<int> both = DrawOut(x, y);
                Vector128<int> color = ((both.GetLower() * (8 - eighths)) + (both.GetUpper() * eighths)) >> 3;

                pixels[0] = (byte)color[0];
                pixels[1] = (byte)color[1];
                pixels[2] = (byte)color[2];
                pixels[3] = (byte)(isOpaque ? 255 : share == Hole ? 0 : color[3]);
                pixels = pixels[4..];
            }
        }
    }

    /// <summary>Even the smallest picture has two blocks in each direction.</summary>
    private static (int Columns, int Rows) CountBlocks(int blockWidth, int width, int height) =>
        (Math.Max(2, width / blockWidth), Math.Max(2, height / BlockHeight));

    /// <summary>The lowest bit of the first colour says how the block's shares are stored, so its blue is shorter.</summary>
    private static Vector256<int> ReadColors(ulong block) => Vector256.Create(
        ReadColor((int)(block >> 32) & 0xFFFE, hasShortBlue: true),
        ReadColor((int)(block >> 48), hasShortBlue: false));

    /// <summary>Five bits for each channel; where a block has fewer, the highest fill the lowest. Alpha leaves the lowest empty.</summary>
    private static Vector128<int> ReadColor(int bits, bool hasShortBlue)
    {
        if ((bits & 0x8000) != 0)
            return Vector128.Create((bits >> 10) & 31, (bits >> 5) & 31, (bits & 31) | (hasShortBlue ? (bits >> 4) & 1 : 0), 30);

        int blue = hasShortBlue ? ((bits & 14) << 1) | ((bits >> 2) & 3) : From4(bits);
        return Vector128.Create(From4(bits >> 8), From4(bits >> 4), blue, (bits >> 10) & 28);

        static int From4(int value) => ((value & 15) << 1) | ((value >> 3) & 1);
    }

    private static bool HasOtherMode(ulong block) => ((block >> 32) & 1) != 0;

    private static int TwoBits(ulong block, int place) => (int)(block >> (place * 2)) & 3;

    /// <summary>Neighbours lie near each other: the bits of row and column take turns, until the shorter side has none left.</summary>
    private int PlaceInFile(int column, int row)
    {
        int place = 0;
        int bit = 0;
        for (; 1 << bit < Math.Min(columns, rows); bit++)
            place |= (((row >> bit) & 1) << (2 * bit)) | (((column >> bit) & 1) << ((2 * bit) + 1));

        return place | ((column | row) >> bit << (2 * bit));
    }

    /// <summary>The block that a pixel belongs to. Beyond an edge the picture goes on at the opposite one.</summary>
    private int BlockAt(int x, int y) =>
        (((y >> 2) & (rows - 1)) * columns) + ((x >> int.Log2(blockWidth)) & (columns - 1));

    /// <summary>A pixel of both small pictures at their full size. Each of their own pixels lies in the middle of its block.</summary>
    private Vector256<int> DrawOut(int x, int y)
    {
        (int right, int bottom) = (x + (blockWidth / 2), y + (BlockHeight / 2));
        (int left, int top) = (right - blockWidth, bottom - BlockHeight);
        (int across, int down) = (right & (blockWidth - 1), bottom & (BlockHeight - 1));
        Vector256<int> upper = (colors[BlockAt(left, top)] * (blockWidth - across)) + (colors[BlockAt(right, top)] * across);
        Vector256<int> lower = (colors[BlockAt(left, bottom)] * (blockWidth - across)) + (colors[BlockAt(right, bottom)] * across);
        Vector256<int> sum = (upper * (BlockHeight - down)) + (lower * down);

        // Eight bits again: the highest fill the lowest, which begins one bit earlier for alpha.
        int shift = int.Log2(blockWidth) - 1;
        return (sum >> shift) + ((sum * Vector256.Create(1, 1, 1, 2, 1, 1, 1, 2)) >> (shift + 5));
    }

    /// <summary>How many eighths of the second small picture show at a pixel, or <see cref="Hole"/>.</summary>
    private int FindShare(int x, int y)
    {
        ulong block = blocks[BlockAt(x, y)];
        if (blockWidth == 4)
            return (HasOtherMode(block) ? SharesWithHole : Shares)[TwoBits(block, ((y & 3) * 4) + (x & 3))];

        if (!HasOtherMode(block) || ((x ^ y) & 1) == 0)
            return ReadShare(x, y);

        // Every other pixel is like those around it.
        int beside = ReadShare(x - 1, y) + ReadShare(x + 1, y);
        int above = ReadShare(x, y - 1) + ReadShare(x, y + 1);
        return (block & 1) == 0 ? (beside + above + 2) / 4
            : (block & (1 << 20)) == 0 ? (beside + 1) / 2
            : (above + 1) / 2;
    }

    /// <summary>The share that a block of eight by four pixels has for one of them: a bit for each, or two for every other.</summary>
    private int ReadShare(int x, int y)
    {
        ulong block = blocks[BlockAt(x, y)];
        (x, y) = (x & 7, y & 3);
        if (!HasOtherMode(block))
            return ((int)(block >> ((y * 8) + x)) & 1) * 8;

        // The first pixel lends a bit to say how the others are found, and where that is set, one in the middle lends another.
        int place = (y * 4) + (x / 2);
        int value = TwoBits(block, place);
        bool hasOneBit = place == 0 || (place == 10 && (block & 1) != 0);
        return hasOneBit ? value / 2 * 8 : Shares[value];
    }
}
