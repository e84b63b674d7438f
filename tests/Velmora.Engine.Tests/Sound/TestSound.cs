using System.Numerics;
using System.Runtime.InteropServices;
using Velmora.Engine.Sound;

namespace Velmora.Engine.Tests.Sound;

/// <summary>Makes clips whose every sample is known.</summary>
internal static class TestSound
{
    public const int Rate = 48000;

    /// <summary>A clip of one channel at the mixer's rate.</summary>
    public static AudioClip Clip(IEnumerable<float> samples, bool stream = false) => AudioClip.FromBytes(Wav([.. samples]), "test", stream);

    /// <summary>A clip of a steady level; any jump in what is heard of it would be a click.</summary>
    public static AudioClip Level(float level, float seconds, bool stream = false) =>
        Clip(Enumerable.Repeat(level, (int)(seconds * Rate)), stream);

    public static Vector2[] Render(this Mixer mixer, int frames)
    {
        var samples = new Vector2[frames];
        mixer.FillStreams();
        mixer.Render(MemoryMarshal.Cast<Vector2, float>(samples.AsSpan()));
        return samples;
    }

    public static byte[] Wav(float[] samples)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        int size = samples.Length * sizeof(float);
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)3);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * sizeof(float));
        writer.Write((short)sizeof(float));
        writer.Write((short)32);
        writer.Write("data"u8);
        writer.Write(size);
        writer.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
        return file.ToArray();
    }
}
