using System.Buffers.Binary;
using System.Numerics;
using NLayer;
using NVorbis;

namespace Velmora.Engine.Sound.Decoding;

/// <summary>Reads on in a sound, channel after channel and frame after frame; gives the number of samples, 0 at the end.</summary>
internal delegate int SampleReader(Span<float> samples);

/// <summary>A sound file whose head was read: its figures, and a way to read its samples from the start as often as needed.</summary>
internal sealed record SoundFile(int Channels, int SampleRate, long FrameCount, Func<SampleReader> Open)
{
    // No real sound goes beyond these, but a single wrong bit in a file's head does.
    private const int MostChannels = 32;
    private const int LowestRate = 1000;
    private const int HighestRate = 768_000;
    private const int LongestHours = 6;

    /// <summary>A small file can unpack to any length; this many frames take 128 MB.</summary>
    private const int MostDecodedAtOnce = 1 << 24;

    /// <summary>Recognises a file by its first bytes; throws <see cref="ArgumentException"/> when it cannot be read.</summary>
    public static SoundFile Read(byte[] data)
    {
        if (SoundHead.FindMistake(data) is { } mistake)
            throw new ArgumentException($"It {mistake}");

        try
        {
            SoundFile file = (char)data[0] switch
            {
                'O' => ReadVorbis(data),
                'R' => PcmFile.ReadWav(data),
                'F' => PcmFile.ReadAiff(data),
                _ => ReadMp3(data),
            };

            bool isSound = file.Channels is > 0 and <= MostChannels
                && file.SampleRate is >= LowestRate and <= HighestRate
                && file.FrameCount >= 0 && file.FrameCount / file.SampleRate < LongestHours * 3600;
            if (!isSound)
                throw new ArgumentException($"{file.Channels} channels of {file.FrameCount} frames, {file.SampleRate} a second, are no sound.");

            return file;
        }
        catch (Exception exception) when (exception.GetType() != typeof(ArgumentException))
        {
            // The decoders fail in many ways over data that is no sound at all, and their messages help nobody.
            throw new ArgumentException("This is no sound that can be read.", exception);
        }
    }

    /// <summary>Decodes the whole sound, up to the end that the file tells: behind it a decoder can work for ever.</summary>
    public Vector2[] ReadAll()
    {
        try
        {
            var reader = new StereoReader(this);
            var frames = new List<Vector2>();
            var chunk = new Vector2[16384];
            while (reader.Read(chunk.AsSpan(0, (int)Math.Min(chunk.Length, FrameCount - frames.Count))) is var count and > 0)
            {
                frames.AddRange(chunk.AsSpan(0, count));
                if (frames.Count > MostDecodedAtOnce)
                    throw new ArgumentException("The sound is much longer than its file.");
            }

            return [.. frames];
        }
        catch (Exception exception) when (exception.GetType() != typeof(ArgumentException))
        {
            throw new ArgumentException("The sound can be read in parts only.", exception);
        }
    }

    private static SoundFile ReadVorbis(byte[] data)
    {
        (int size, long frameCount) = MeasureOgg(data);
        VorbisReader Open() => new(new FiniteStream(data, size), closeOnDispose: false);

        // To open a sound takes long, so whoever reads it first goes on where its figures were found.
        VorbisReader? head = Open();
        return new SoundFile(head.Channels, head.SampleRate, frameCount, () => (Interlocked.Exchange(ref head, null) ?? Open()).ReadSamples);
    }

    private static SoundFile ReadMp3(byte[] data)
    {
        MpegFile Open() => new(new MemoryStream(data, writable: false));
        MpegFile head = Open();
        long frameCount = head.Length / (sizeof(float) * head.Channels);
        if (head.ReadSamples(new float[head.Channels]) == 0)
            throw new ArgumentException("The file holds no sound.");

        return new SoundFile(head.Channels, head.SampleRate, frameCount, () => Open().ReadSamples);
    }

    /// <summary>
    /// How far a file's pages follow each other as they should, and how many frames there are up to there, which each page
    /// tells. Over what is out of order the decoder can work for ever.
    /// </summary>
    private static (int Size, long FrameCount) MeasureOgg(ReadOnlySpan<byte> data)
    {
        const int HeadSize = 27;
        int end = 0;
        long frameCount = 0;
        while (data[end..] is { Length: >= HeadSize } page && page.StartsWith("OggS"u8) && page.Length >= HeadSize + page[HeadSize - 1])
        {
            ReadOnlySpan<byte> parts = page.Slice(HeadSize, page[HeadSize - 1]);
            int size = HeadSize + parts.Length;
            foreach (byte part in parts)
                size += part;

            // A page in which no frame ends has no number.
            long position = BinaryPrimitives.ReadInt64LittleEndian(page[6..]);
            if (size > page.Length || (position != -1 && position < frameCount))
                break;

            frameCount = Math.Max(frameCount, position);
            end += size;
        }

        return (end, frameCount);
    }

    /// <summary>Over some wrong checksums the decoder would ask for more behind the end again and again.</summary>
    private sealed class FiniteStream(byte[] data, int size) : MemoryStream(data, 0, size, writable: false)
    {
        private const int MostReadsAtEnd = 1000;

        private int readsAtEnd;

        public override int Read(byte[] buffer, int offset, int count)
        {
            int read = base.Read(buffer, offset, count);
            if (read == 0 && count > 0 && ++readsAtEnd > MostReadsAtEnd)
                throw new EndOfStreamException("The sound ends too early.");

            return read;
        }
    }
}
