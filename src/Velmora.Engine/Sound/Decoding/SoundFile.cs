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
        try
        {
            SoundFile file = data.AsSpan() switch
            {
                [(byte)'O', (byte)'g', (byte)'g', (byte)'S', ..] => ReadVorbis(data),
                [(byte)'R', (byte)'I', (byte)'F', (byte)'F', ..] => PcmFile.ReadWav(data),
                [(byte)'F', (byte)'O', (byte)'R', (byte)'M', ..] => PcmFile.ReadAiff(data),
                _ => ReadMp3(data),
            };

            bool isSound = file.Channels is > 0 and <= MostChannels
                && file.SampleRate is >= LowestRate and <= HighestRate
                && file.FrameCount >= 0 && file.FrameCount / file.SampleRate < LongestHours * 3600;
            if (!isSound)
                throw new ArgumentException($"{file.Channels} channels of {file.FrameCount} frames, {file.SampleRate} a second, are no sound.");

            return file;
        }
        catch (Exception exception) when (exception is not ArgumentException)
        {
            // The decoders fail in many ways over data that is no sound at all.
            throw new ArgumentException($"This is no sound that can be read: {exception.Message}", exception);
        }
    }

    /// <summary>Decodes the whole sound.</summary>
    public Vector2[] ReadAll()
    {
        try
        {
            var reader = new StereoReader(this);
            var frames = new List<Vector2>();
            var chunk = new Vector2[16384];
            while (reader.Read(chunk) is var count and > 0)
            {
                frames.AddRange(chunk.AsSpan(0, count));
                if (frames.Count > MostDecodedAtOnce)
                    throw new ArgumentException("The sound is much longer than its file.");
            }

            return [.. frames];
        }
        catch (Exception exception) when (exception is not ArgumentException)
        {
            throw new ArgumentException($"The sound is damaged: {exception.Message}", exception);
        }
    }

    private static SoundFile ReadVorbis(byte[] data)
    {
        VorbisReader Open() => new(new MemoryStream(data, writable: false), closeOnDispose: false);
        VorbisReader head = Open();
        return new SoundFile(head.Channels, head.SampleRate, LastOggPosition(data), () => Open().ReadSamples);
    }

    private static SoundFile ReadMp3(byte[] data)
    {
        // The decoder looks for a block anywhere and would play the noise that it finds in a picture or a wrong key's work.
        if (data.AsSpan().TrimStart((byte)0) is not ([(byte)'I', (byte)'D', (byte)'3', ..] or [0xFF, >= 0xE0, ..]))
            throw new ArgumentException("The file is of no kind of sound that is known.");

        MpegFile Open() => new(new MemoryStream(data, writable: false));
        MpegFile head = Open();
        long frameCount = head.Length / (sizeof(float) * head.Channels);
        if (head.ReadSamples(new float[head.Channels]) == 0)
            throw new ArgumentException("The file holds no sound.");

        return new SoundFile(head.Channels, head.SampleRate, frameCount, () => Open().ReadSamples);
    }

    /// <summary>An Ogg file's last page tells how many frames there are up to its end.</summary>
    private static long LastOggPosition(byte[] data)
    {
        int page = data.AsSpan().LastIndexOf("OggS"u8);
        return BinaryPrimitives.ReadInt64LittleEndian(data.AsSpan(page + 6));
    }
}
