using System.Buffers.Binary;
using System.Text;

namespace Velmora.Engine.Sound.Decoding;

/// <summary>Plain samples inside a WAV or AIFF file.</summary>
internal sealed class PcmFile
{
    private const int WavInteger = 1;
    private const int WavFloat = 3;
    private const int WavExtended = 0xFFFE;

    private readonly ReadOnlyMemory<byte> samples;
    private readonly int sampleSize;
    private readonly bool isBigEndian;
    private readonly bool isFloat;
    private readonly bool isUnsigned;

    private PcmFile(ReadOnlyMemory<byte> samples, int bits, bool isBigEndian, bool isFloat, bool isUnsigned)
    {
        bool isKnown = isFloat ? bits is 32 or 64 : bits is > 0 and <= 32;
        if (!isKnown)
            throw new ArgumentException($"Samples of {bits} bits cannot be read.");

        this.samples = samples;
        sampleSize = (bits + 7) / 8;
        this.isBigEndian = isBigEndian;
        this.isFloat = isFloat;
        this.isUnsigned = isUnsigned;
    }

    public static SoundFile ReadWav(byte[] data)
    {
        ReadOnlySpan<byte> format = FindChunk(data, "fmt ", isBigEndian: false).Span;
        int kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
        int channels = BinaryPrimitives.ReadUInt16LittleEndian(format[2..]);
        int rate = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        int bits = BinaryPrimitives.ReadUInt16LittleEndian(format[14..]);
        if (kind == WavExtended)
            kind = BinaryPrimitives.ReadUInt16LittleEndian(format[24..]);

        if (kind is not (WavInteger or WavFloat))
            throw new ArgumentException($"WAV files of kind {kind} cannot be read.");

        ReadOnlyMemory<byte> samples = FindChunk(data, "data", isBigEndian: false);
        return new PcmFile(samples, bits, isBigEndian: false, kind == WavFloat, isUnsigned: bits <= 8).ToSoundFile(channels, rate);
    }

    public static SoundFile ReadAiff(byte[] data)
    {
        ReadOnlySpan<byte> common = FindChunk(data, "COMM", isBigEndian: true).Span;
        int channels = BinaryPrimitives.ReadUInt16BigEndian(common);
        int bits = BinaryPrimitives.ReadUInt16BigEndian(common[6..]);
        int rate = ReadExtended(common[8..]);

        bool isCompressed = data.AsSpan(8).StartsWith("AIFC"u8);
        string kind = isCompressed ? Encoding.ASCII.GetString(common.Slice(18, 4)) : "NONE";
        if (kind is not ("NONE" or "twos" or "sowt" or "fl32" or "FL32" or "fl64" or "FL64"))
            throw new ArgumentException($"AIFF files of kind '{kind}' cannot be read.");

        ReadOnlyMemory<byte> sound = FindChunk(data, "SSND", isBigEndian: true);
        int offset = BinaryPrimitives.ReadInt32BigEndian(sound.Span);
        bool isFloat = kind.StartsWith("fl", StringComparison.OrdinalIgnoreCase);
        return new PcmFile(sound[(8 + offset)..], bits, kind != "sowt", isFloat, isUnsigned: false).ToSoundFile(channels, rate);
    }

    /// <summary>Finds a part by its name. One that claims to be longer than the file ends with the file.</summary>
    private static ReadOnlyMemory<byte> FindChunk(byte[] data, string name, bool isBigEndian)
    {
        long start = 12;
        while (start + 8 <= data.Length)
        {
            ReadOnlySpan<byte> head = data.AsSpan((int)start, 8);
            uint length = isBigEndian ? BinaryPrimitives.ReadUInt32BigEndian(head[4..]) : BinaryPrimitives.ReadUInt32LittleEndian(head[4..]);
            start += 8;
            if (Encoding.ASCII.GetString(head[..4]) == name)
                return data.AsMemory((int)start, (int)Math.Min(length, data.Length - start));

            start += length + (length & 1);
        }

        throw new ArgumentException($"The sound file has no '{name.Trim()}' part.");
    }

    /// <summary>Reads a whole number from the ten-byte floating-point format of AIFF.</summary>
    private static int ReadExtended(ReadOnlySpan<byte> bytes)
    {
        int exponent = BinaryPrimitives.ReadUInt16BigEndian(bytes) - 16383;
        ulong mantissa = BinaryPrimitives.ReadUInt64BigEndian(bytes[2..]);
        return exponent is >= 0 and < 31 ? (int)(mantissa >> (63 - exponent)) : 0;
    }

    private SoundFile ToSoundFile(int channels, int rate)
    {
        int frameSize = sampleSize * channels;
        return new SoundFile(channels, rate, frameSize == 0 ? 0 : samples.Length / frameSize, Open);
    }

    private SampleReader Open()
    {
        int next = 0;
        return target =>
        {
            int count = Math.Min(target.Length, (samples.Length - next) / sampleSize);
            for (int i = 0; i < count; i++, next += sampleSize)
                target[i] = ReadSample(samples.Span.Slice(next, sampleSize));

            return count;
        };
    }

    private float ReadSample(ReadOnlySpan<byte> bytes)
    {
        if (isFloat && bytes.Length == 4)
            return isBigEndian ? BinaryPrimitives.ReadSingleBigEndian(bytes) : BinaryPrimitives.ReadSingleLittleEndian(bytes);

        if (isFloat)
            return (float)(isBigEndian ? BinaryPrimitives.ReadDoubleBigEndian(bytes) : BinaryPrimitives.ReadDoubleLittleEndian(bytes));

        // Every size fills a 32-bit number from the top, so that full scale is the same for all.
        int value = 0;
        for (int i = 0; i < bytes.Length; i++)
            value |= bytes[isBigEndian ? i : bytes.Length - 1 - i] << (24 - (8 * i));

        return (isUnsigned ? value ^ int.MinValue : value) / 2147483648f;
    }
}
