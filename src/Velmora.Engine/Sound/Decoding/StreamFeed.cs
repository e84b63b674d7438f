using System.Numerics;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Sound.Decoding;

/// <summary>Feeds a voice from a file that is decoded while it plays, a little less than a second ahead.</summary>
internal sealed class StreamFeed(string name, SoundFile file, long start) : SampleFeed
{
    private const int Capacity = 32768;
    private const int ChunkSize = 2048;

    // One thread fills the ring and another empties it; each moves only its own counter.
    private readonly Vector2[] ring = new Vector2[Capacity];
    private long filled;
    private long taken;

    /// <summary>A whole round of a short sound, which would otherwise be opened anew many times a second.</summary>
    private Vector2[]? round;

    private StereoReader? reader;
    private long position = start;
    private bool isBroken;

    public override bool TryNext(out Vector2 frame)
    {
        if (taken == Volatile.Read(ref filled))
        {
            frame = default;
            return false;
        }

        frame = ring[taken % Capacity];
        Volatile.Write(ref taken, taken + 1);
        return true;
    }

    public override void Fill()
    {
        long end = filled;
        long limit = Volatile.Read(ref taken) + Capacity;
        while (end + ChunkSize <= limit)
        {
            int place = (int)(end % Capacity);
            end += ReadOn(ring.AsSpan(place, Math.Min(ChunkSize, Capacity - place)));
        }

        // Handed over in one go, so that a sound begins only with enough in store to go on.
        Volatile.Write(ref filled, end);
    }

    /// <summary>
    /// Reads up to the end of the sound, and from the start the next time. Every round has the length that the file's
    /// head promises: what a damaged file lacks is silence, so that the voice still ends when it should.
    /// </summary>
    private int ReadOn(Span<Vector2> chunk)
    {
        if (position == file.FrameCount)
        {
            position = 0;
            reader = null;
        }

        if (chunk.Length > file.FrameCount - position)
            chunk = chunk[..(int)(file.FrameCount - position)];

        int count = isBroken ? 0 : Decode(chunk);
        chunk[count..].Clear();
        position += chunk.Length;
        return chunk.Length;
    }

    private int Decode(Span<Vector2> chunk)
    {
        try
        {
            if (file.FrameCount <= ChunkSize)
            {
                round ??= ReadRound();
                round.AsSpan((int)position, chunk.Length).CopyTo(chunk);
                return chunk.Length;
            }

            reader ??= OpenAt(position);
            return reader.Read(chunk);
        }
        catch (Exception)
        {
            Log.Error($"The sound '{name}' is damaged and falls silent.");
            isBroken = true;
            return 0;
        }
    }

    private Vector2[] ReadRound()
    {
        var frames = new Vector2[file.FrameCount];
        new StereoReader(file).Read(frames);
        return frames;
    }

    /// <summary>Goes to a place by reading all before it: the decoders' own jumps miss it.</summary>
    private StereoReader OpenAt(long place)
    {
        var opened = new StereoReader(file);
        var passed = new Vector2[ChunkSize];
        while (place > 0)
        {
            int count = opened.Read(passed.AsSpan(0, (int)Math.Min(ChunkSize, place)));
            if (count == 0)
                break;

            place -= count;
        }

        return opened;
    }
}
