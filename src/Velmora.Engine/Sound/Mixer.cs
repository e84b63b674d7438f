using System.Numerics;
using System.Runtime.InteropServices;

namespace Velmora.Engine.Sound;

/// <summary>
/// Adds up all voices to one stereo sound. The main thread starts and stops them; an output asks for the sound,
/// usually on a thread of its own.
/// </summary>
public sealed class Mixer
{
    private readonly Limiter limiter;
    private readonly List<Voice> begun = [];
    private readonly Lock filling = new();

    // The main thread never changes this list, it puts a new one in its place, so that rendering needs no lock.
    private volatile Voice[] voices = [];

    /// <summary>Where the rendering thread is after <see cref="IsPaused"/>.</summary>
    private bool isStill;

    public Mixer(int sampleRate = 48000)
    {
        SampleRate = sampleRate;
        limiter = new Limiter(sampleRate);
        Output = new SilentOutput(this);
    }

    /// <summary>The mixer that all sources play through.</summary>
    public static Mixer Main { get; private set; } = new();

    /// <summary>Frames a second, each with a sample for the left and one for the right.</summary>
    public int SampleRate { get; }

    /// <summary>All voices wait where they are; nothing is heard.</summary>
    public bool IsPaused { get; set; }

    /// <summary>What takes the sound away; silence until the game has a window.</summary>
    public IAudioOutput Output { get; private set; }

    /// <summary>Renders the next stretch of sound: left and right in turn, never beyond 1. It does not allocate or wait.</summary>
    public void Render(Span<float> samples)
    {
        Span<Vector2> mix = MemoryMarshal.Cast<float, Vector2>(samples);
        mix.Clear();
        bool shouldBeStill = IsPaused;
        if (isStill && shouldBeStill)
            return;

        foreach (Voice voice in voices)
            voice.AddTo(mix);

        limiter.Apply(mix);
        if (isStill != shouldBeStill)
            Fade(mix, isOut: shouldBeStill);

        isStill = shouldBeStill;
    }

    /// <summary>Decodes streamed sounds ahead; whoever renders sees to it that this happens often enough, on another thread.</summary>
    public void FillStreams()
    {
        lock (filling)
        {
            foreach (Voice voice in voices)
                voice.Fill();
        }
    }

    /// <summary>Gives the sound to another output, and leaves the present one.</summary>
    internal void Connect(IAudioOutput newOutput)
    {
        Output.Dispose();
        Output = newOutput;
    }

    /// <summary>Starts a voice at the end of this frame, when all that the frame says about its volume is known.</summary>
    internal void Begin(Voice voice) => begun.Add(voice);

    /// <summary>Stops all voices that follow these settings.</summary>
    internal void Stop(VoiceSettings settings)
    {
        begun.RemoveAll(voice => voice.Settings == settings);
        foreach (Voice voice in voices)
        {
            if (voice.Settings == settings)
                voice.Stop();
        }
    }

    /// <summary>Once a frame: time passes for the voices that play, then those that this frame began join them.</summary>
    internal void RunFrame(double realSeconds)
    {
        Output.Advance(realSeconds);
        if (begun.Count == 0 && !Array.Exists(voices, voice => voice.IsDone))
            return;

        voices = [.. voices.Where(voice => !voice.IsDone), .. begun];
        begun.Clear();
    }

    internal static void Reset()
    {
        Main.Output.Dispose();
        Main = new Mixer();
    }

    /// <summary>Leads the whole stretch into a pause or out of it, so that neither clicks.</summary>
    private static void Fade(Span<Vector2> mix, bool isOut)
    {
        for (int i = 0; i < mix.Length; i++)
            mix[i] *= (float)(isOut ? mix.Length - 1 - i : i) / mix.Length;
    }
}
