using System.Buffers.Binary;

namespace Velmora.Data.Resources.Images;

/// <summary>Unpacks the blocks of 4 × 4 pixels of the published ETC1, ETC2 and EAC formats.</summary>
internal static class EtcBlock
{
    // For each table the small and the large step by which a pixel is lighter or darker than its half of the block.
    private static ReadOnlySpan<byte> Steps => [2, 8, 5, 17, 9, 29, 13, 42, 18, 60, 24, 80, 33, 106, 47, 183];

    private static ReadOnlySpan<byte> Distances => [3, 6, 11, 16, 23, 32, 41, 64];

    private static ReadOnlySpan<sbyte> AlphaSteps =>
    [
        -3, -6, -9, -15, 2, 5, 8, 14,
        -3, -7, -10, -13, 2, 6, 9, 12,
        -2, -5, -8, -13, 1, 4, 7, 12,
        -2, -4, -6, -13, 1, 3, 5, 12,
        -3, -6, -8, -12, 2, 5, 7, 11,
        -3, -7, -9, -11, 2, 6, 8, 10,
        -4, -7, -8, -11, 3, 6, 7, 10,
        -3, -5, -8, -11, 2, 4, 7, 10,
        -2, -6, -8, -10, 1, 5, 7, 9,
        -2, -5, -8, -10, 1, 4, 7, 9,
        -2, -4, -8, -10, 1, 3, 7, 9,
        -2, -5, -7, -10, 1, 4, 6, 9,
        -3, -4, -7, -10, 2, 3, 6, 9,
        -1, -2, -3, -10, 0, 1, 2, 9,
        -4, -6, -8, -9, 3, 5, 7, 8,
        -3, -5, -7, -9, 2, 4, 6, 8,
    ];

    /// <summary>Three channels. An ETC1 block is an ETC2 block that uses none of the newer modes.</summary>
    public static void UnpackRgb(ReadOnlySpan<byte> stored, Span<byte> pixels) =>
        Unpack(BinaryPrimitives.ReadUInt64BigEndian(stored), pixels, hasHoles: false);

    /// <summary>Three channels, and pixels that are fully transparent.</summary>
    public static void UnpackRgbA1(ReadOnlySpan<byte> stored, Span<byte> pixels) =>
        Unpack(BinaryPrimitives.ReadUInt64BigEndian(stored), pixels, hasHoles: true);

    /// <summary>A block of alpha before a block of three channels.</summary>
    public static void UnpackRgba8(ReadOnlySpan<byte> stored, Span<byte> pixels)
    {
        UnpackRgb(stored[8..], pixels);

        ulong block = BinaryPrimitives.ReadUInt64BigEndian(stored);
        int start = Bits(block, 56, 8);
        int factor = Bits(block, 52, 4);
        int table = Bits(block, 48, 4) * 8;

        for (int i = 0; i < 16; i++)
        {
            int alpha = start + (AlphaSteps[table + Bits(block, 45 - (i * 3), 3)] * factor);
            pixels[PlaceOf(i) + 3] = (byte)Math.Clamp(alpha, 0, 255);
        }
    }

    private static void Unpack(ulong block, Span<byte> pixels, bool hasHoles)
    {
        // Where blocks can have holes, the bit that chooses the mode says instead that this one has none.
        bool isMarked = Bits(block, 33, 1) == 1;
        bool isHoled = hasHoles && !isMarked;
        if (!isMarked && !hasHoles)
        {
            Rgb first = new(Bits(block, 60, 4) * 17, Bits(block, 52, 4) * 17, Bits(block, 44, 4) * 17);
            Rgb second = new(Bits(block, 56, 4) * 17, Bits(block, 48, 4) * 17, Bits(block, 40, 4) * 17);
            UnpackHalves(block, pixels, first, second, isHoled: false);
            return;
        }

        // The second colour is stored as a difference. One that leaves its range marks a newer mode.
        int red = Bits(block, 59, 5) + Signed(Bits(block, 56, 3));
        int green = Bits(block, 51, 5) + Signed(Bits(block, 48, 3));
        int blue = Bits(block, 43, 5) + Signed(Bits(block, 40, 3));
        if (red is < 0 or > 31)
            UnpackPalette(block, pixels, PaletteOfT(block), isHoled);
        else if (green is < 0 or > 31)
            UnpackPalette(block, pixels, PaletteOfH(block), isHoled);
        else if (blue is < 0 or > 31)
            UnpackPlane(block, pixels);
        else
            UnpackHalves(block, pixels, From5(Bits(block, 59, 5), Bits(block, 51, 5), Bits(block, 43, 5)), From5(red, green, blue), isHoled);
    }

    /// <summary>Two halves of one colour each, with pixels lighter or darker by steps.</summary>
    private static void UnpackHalves(ulong block, Span<byte> pixels, Rgb first, Rgb second, bool isHoled)
    {
        bool isFlipped = Bits(block, 32, 1) == 1;

        for (int i = 0; i < 16; i++)
        {
            int index = IndexOf(block, i);
            if (isHoled && index == 2)
            {
                Write(pixels, i, default, 0);
                continue;
            }

            // Pixels count down the columns, so the third bit tells the halves side by side, the second those one above the other.
            bool isSecond = (isFlipped ? i & 2 : i & 8) != 0;
            int table = Bits(block, isSecond ? 34 : 37, 3);
            int step = isHoled && index == 0 ? 0 : Steps[(table * 2) + (index & 1)];
            Write(pixels, i, (isSecond ? second : first) + (index < 2 ? step : -step));
        }
    }

    /// <summary>One colour as it is, and another one with a lighter and a darker form.</summary>
    private static Rgb[] PaletteOfT(ulong block)
    {
        Rgb alone = new(((Bits(block, 59, 2) << 2) | Bits(block, 56, 2)) * 17, Bits(block, 52, 4) * 17, Bits(block, 48, 4) * 17);
        Rgb middle = new(Bits(block, 44, 4) * 17, Bits(block, 40, 4) * 17, Bits(block, 36, 4) * 17);
        int distance = Distances[(Bits(block, 34, 2) << 1) | Bits(block, 32, 1)];
        return [alone, middle + distance, middle, middle + -distance];
    }

    /// <summary>The lighter and the darker form of two colours.</summary>
    private static Rgb[] PaletteOfH(ulong block)
    {
        Rgb first = new(
            Bits(block, 59, 4) * 17,
            ((Bits(block, 56, 3) << 1) | Bits(block, 52, 1)) * 17,
            ((Bits(block, 51, 1) << 3) | Bits(block, 47, 3)) * 17);
        Rgb second = new(Bits(block, 43, 4) * 17, Bits(block, 39, 4) * 17, Bits(block, 35, 4) * 17);

        // The order of the two colours is the last bit of the distance.
        int order = first.Packed >= second.Packed ? 1 : 0;
        int distance = Distances[(Bits(block, 34, 1) << 2) | (Bits(block, 32, 1) << 1) | order];
        return [first + distance, first + -distance, second + distance, second + -distance];
    }

    private static void UnpackPalette(ulong block, Span<byte> pixels, Rgb[] palette, bool isHoled)
    {
        for (int i = 0; i < 16; i++)
        {
            int index = IndexOf(block, i);
            if (isHoled && index == 2)
                Write(pixels, i, default, 0);
            else
                Write(pixels, i, palette[index]);
        }
    }

    /// <summary>A smooth run between the colours of three corners.</summary>
    private static void UnpackPlane(ulong block, Span<byte> pixels)
    {
        Rgb origin = new(
            From6(Bits(block, 57, 6)),
            From7((Bits(block, 56, 1) << 6) | Bits(block, 49, 6)),
            From6((Bits(block, 48, 1) << 5) | (Bits(block, 43, 2) << 3) | Bits(block, 39, 3)));
        Rgb right = new(From6((Bits(block, 34, 5) << 1) | Bits(block, 32, 1)), From7(Bits(block, 25, 7)), From6(Bits(block, 19, 6)));
        Rgb down = new(From6(Bits(block, 13, 6)), From7(Bits(block, 6, 7)), From6(Bits(block, 0, 6)));

        for (int i = 0; i < 16; i++)
        {
            int x = i / 4;
            int y = i % 4;
            Write(pixels, i, new Rgb(
                Between(origin.R, right.R, down.R),
                Between(origin.G, right.G, down.G),
                Between(origin.B, right.B, down.B)));

            int Between(int from, int toRight, int toDown) =>
                ((x * (toRight - from)) + (y * (toDown - from)) + (4 * from) + 2) >> 2;
        }
    }

    private static int Bits(ulong block, int start, int count) => (int)(block >> start) & ((1 << count) - 1);

    private static int Signed(int threeBits) => threeBits >= 4 ? threeBits - 8 : threeBits;

    /// <summary>The two bits of one pixel, which lie 16 bits apart.</summary>
    private static int IndexOf(ulong block, int i) => (Bits(block, 16 + i, 1) << 1) | Bits(block, i, 1);

    /// <summary>Where a pixel stands in rows; blocks count down the columns.</summary>
    private static int PlaceOf(int i) => ((i % 4 * 4) + (i / 4)) * 4;

    private static void Write(Span<byte> pixels, int i, Rgb color, byte alpha = 255)
    {
        int at = PlaceOf(i);
        pixels[at] = (byte)Math.Clamp(color.R, 0, 255);
        pixels[at + 1] = (byte)Math.Clamp(color.G, 0, 255);
        pixels[at + 2] = (byte)Math.Clamp(color.B, 0, 255);
        pixels[at + 3] = alpha;
    }

    private static Rgb From5(int red, int green, int blue) =>
        new((red << 3) | (red >> 2), (green << 3) | (green >> 2), (blue << 3) | (blue >> 2));

    private static int From6(int value) => (value << 2) | (value >> 4);

    private static int From7(int value) => (value << 1) | (value >> 6);

    private readonly record struct Rgb(int R, int G, int B)
    {
        public int Packed => (R << 16) | (G << 8) | B;

        public static Rgb operator +(Rgb color, int step) => new(color.R + step, color.G + step, color.B + step);
    }
}
