using System.Numerics;

namespace Velmora.Engine.Sound.Decoding;

/// <summary>Reads a sound file from the start as frames of left (X) and right (Y); a mono sound goes to both sides.</summary>
internal sealed class StereoReader(SoundFile file)
{
    private const int FramesAtOnce = 1024;

    private readonly SampleReader read = file.Open();
    private readonly float[] samples = new float[FramesAtOnce * file.Channels];

    /// <summary>Fills the frames as far as the sound reaches and gives their number.</summary>
    public int Read(Span<Vector2> frames)
    {
        int done = 0;
        while (done < frames.Length)
        {
            int wanted = Math.Min(FramesAtOnce, frames.Length - done);
            int count = ReadFrames(wanted);
            for (int i = 0; i < count; i++)
                frames[done + i] = new Vector2(samples[i * file.Channels], samples[(i * file.Channels) + Math.Min(1, file.Channels - 1)]);

            done += count;
            if (count < wanted)
                break;
        }

        return done;
    }

    /// <summary>Decoders may give less than asked for; only nothing means the end.</summary>
    private int ReadFrames(int wanted)
    {
        int filled = 0;
        while (filled < wanted * file.Channels)
        {
            int count = read(samples.AsSpan(filled, (wanted * file.Channels) - filled));
            if (count == 0)
                break;

            filled += count;
        }

        return filled / file.Channels;
    }
}
