using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;
using Velmora.Engine.Backends.Desktop;
using Velmora.Engine.Sound;

namespace Velmora.WindowTests;

public sealed class DeviceOutputTests
{
    [FactOn("Linux", "PulseAudio lets a test hear what the game plays.")]
    public void The_device_plays_the_mixers_sound()
    {
        using var server = new PulseServer();
        using Process recorder = server.Record();
        var mixer = new Mixer();
        mixer.Connect(DeviceOutput.Open(mixer));
        Assert.IsType<DeviceOutput>(mixer.Output);

        var settings = new VoiceSettings { IsLooping = true };
        mixer.Begin(new Voice(SquareWave(), settings, mixer.SampleRate));
        mixer.RunFrame(0);

        float[] heard = Listen(recorder.StandardOutput.BaseStream, seconds: 0.5f);
        recorder.Kill();
        mixer.Connect(new SilentOutput(mixer));

        // The wave turns round every 100 samples, 240 times in all; a busy machine may drop half of it.
        int[] turns = [.. Enumerable.Range(1, heard.Length - 1).Where(i => (heard[i - 1] < 0) != (heard[i] < 0))];
        Assert.InRange(turns.Zip(turns.Skip(1), (turn, next) => next - turn).Count(distance => distance is >= 99 and <= 101), 100, 240);
    }

    /// <summary>Waits for the sound to begin, then takes in so much of it.</summary>
    private static float[] Listen(Stream recording, float seconds)
    {
        var sample = new byte[sizeof(float)];
        for (int silence = 0; Math.Abs(BitConverter.ToSingle(sample)) < 0.1f; silence++)
        {
            Assert.True(silence < 30 * 48000, "Nothing was heard for 30 seconds.");
            recording.ReadExactly(sample);
        }

        var heard = new byte[(int)(seconds * 48000) * sizeof(float)];
        recording.ReadExactly(heard);
        return MemoryMarshal.Cast<byte, float>(heard).ToArray();
    }

    private static AudioClip SquareWave()
    {
        byte[] head = Encoding.Latin1.GetBytes("RIFF\0\0\0\0WAVEfmt \u0010\0\0\0\u0001\0\u0001\0\u0080\u00bb\0\0\u0080\u00bb\0\0\u0001\0\u0008\0data\u00c8\0\0\0");
        return AudioClip.FromBytes([.. head, .. Enumerable.Repeat((byte)192, 100), .. Enumerable.Repeat((byte)64, 100)], "square", stream: true);
    }
}
