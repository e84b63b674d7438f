using System.Numerics;
using Velmora.Engine.Sound.Decoding;

namespace Velmora.Engine.Sound;

/// <summary>A sound that sources can play, any number of them at a time.</summary>
public sealed class AudioClip
{
    private const int LargestDecodedAtOnce = 65536;

    private readonly SoundFile file;

    /// <summary>The whole sound; null when it is decoded while it plays.</summary>
    private readonly Vector2[]? frames;

    private AudioClip(string name, SoundFile file, Vector2[]? frames)
    {
        Name = name;
        this.file = file;
        this.frames = frames;
        FrameCount = frames?.Length ?? file.FrameCount;
    }

    public string Name { get; }

    /// <summary>How long the sound is, in seconds.</summary>
    public float Length => (float)FrameCount / file.SampleRate;

    internal int SampleRate => file.SampleRate;

    internal long FrameCount { get; }

    /// <summary>
    /// Makes a clip from an Ogg Vorbis, WAV, AIFF or MP3 file; anything else throws an <see cref="ArgumentException"/>.
    /// A streamed one is decoded while it plays, and its bytes stay in use; long ones are unless said otherwise.
    /// </summary>
    public static AudioClip FromBytes(byte[] data, string name, bool? stream = null)
    {
        SoundFile file = SoundFile.Read(data);
        return new AudioClip(name, file, stream ?? data.Length > LargestDecodedAtOnce ? null : file.ReadAll());
    }

    public override string ToString() => Name;

    /// <summary>A run of the clip's frames for one voice, from a frame on.</summary>
    internal SampleFeed OpenFeed(long start) =>
        frames is not null ? new MemoryFeed(frames, start) : new StreamFeed(Name, file, start);
}
