using System.Numerics;
using Velmora.Engine.Sound.Decoding;

namespace Velmora.Engine.Sound;

/// <summary>One playing of a clip: brings it to the mixer's rate, follows its settings, and ends with the clip or when stopped.</summary>
internal sealed class Voice
{
    /// <summary>Changes of volume reach the ear smoothly; about two thirds of a change take this many seconds.</summary>
    private const float Smoothing = 0.008f;

    /// <summary>A stopped voice that is this quiet can end without a click.</summary>
    private const float Inaudible = 0.0001f;

    private readonly AudioClip clip;
    private readonly SampleFeed feed;
    private readonly float scale;
    private readonly bool canLoop;
    private readonly int outputRate;
    private readonly float follow;

    // The curve runs between the two in the middle; all four shape it.
    private Vector2 before;
    private Vector2 current;
    private Vector2 next;
    private Vector2 afterNext;

    // The place in the clip is that of the current frame, and so many parts of the output rate beyond it.
    private long position;
    private long beyond;

    private float gain = -1;
    private volatile bool isStopping;
    private volatile bool isDone;

    /// <summary>Prepares a clip from a frame on; <paramref name="canLoop"/> lets the settings decide whether it repeats.</summary>
    public Voice(AudioClip clip, VoiceSettings settings, int outputRate, float scale = 1, bool canLoop = true, long start = 0)
    {
        this.clip = clip;
        this.scale = scale;
        this.canLoop = canLoop;
        this.outputRate = outputRate;
        Settings = settings;
        feed = clip.OpenFeed(start);
        follow = 1 - MathF.Exp(-1 / (Smoothing * outputRate));
        isDone = clip.FrameCount == 0;

        // Three frames must come in before the first one is the current one.
        position = start - 3;
        beyond = 3 * outputRate;

        // A sound keeps its attack, but one that begins in its middle must rise.
        if (start > 0)
            gain = 0;
    }

    public VoiceSettings Settings { get; }

    /// <summary>True once the clip has ended, or was stopped and has died away.</summary>
    public bool IsDone => isDone;

    /// <summary>Where in the clip the voice is, in seconds.</summary>
    public float Time => (float)Math.Max(0, Volatile.Read(ref position)) / clip.SampleRate;

    private bool IsLooping => canLoop && Settings.IsLooping;

    /// <summary>Lets the voice die away in a few milliseconds.</summary>
    public void Stop() => isStopping = true;

    /// <summary>Gets samples ready; see <see cref="SampleFeed.Fill"/>.</summary>
    public void Fill()
    {
        if (!isDone)
            feed.Fill();
    }

    /// <summary>Adds the voice's next frames to the mix.</summary>
    public void AddTo(Span<Vector2> mix)
    {
        if (isDone)
            return;

        float target = isStopping ? 0 : Settings.Gain * scale;
        if (gain < 0)
            gain = target;

        bool isLate = false;
        foreach (ref Vector2 frame in mix)
        {
            isLate = !TakeFrames();
            if (isLate || HasEnded())
                break;

            gain += (target - gain) * follow;
            frame += Interpolate((float)beyond / outputRate) * gain;
            beyond += clip.SampleRate;
        }

        isDone = HasEnded() || (isStopping && (isLate || gain < Inaudible));
    }

    /// <summary>Brings in frames until the current one is reached; false when they are not decoded yet.</summary>
    private bool TakeFrames()
    {
        while (beyond >= outputRate)
        {
            if (position == clip.FrameCount - 1 && !IsLooping)
                return true;

            if (!feed.TryNext(out Vector2 frame))
                return false;

            (before, current, next, afterNext) = (current, next, afterNext, frame);
            position = position + 1 < clip.FrameCount ? position + 1 : 0;
            beyond -= outputRate;
        }

        return true;
    }

    private bool HasEnded() => position == clip.FrameCount - 1 && beyond >= outputRate && !IsLooping;

    /// <summary>The smooth curve through four frames, between the middle two.</summary>
    private Vector2 Interpolate(float t)
    {
        Vector2 slope = (next - before) * 0.5f;
        Vector2 nextSlope = (afterNext - current) * 0.5f;
        Vector2 rise = next - current;
        Vector2 cubic = slope + nextSlope - (2 * rise);
        return current + (t * (slope + (t * (rise - slope - cubic + (t * cubic)))));
    }
}
