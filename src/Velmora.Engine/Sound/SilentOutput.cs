namespace Velmora.Engine.Sound;

/// <summary>Lets all voices run on unheard, exactly as long as the frames last.</summary>
public sealed class SilentOutput(Mixer mixer) : IAudioOutput
{
    private readonly float[] unheard = new float[2 * 1024];
    private double owedFrames;

    public void Advance(double seconds)
    {
        owedFrames += seconds * mixer.SampleRate;
        while (owedFrames >= 1)
        {
            int count = (int)Math.Min(owedFrames, unheard.Length / 2);
            owedFrames -= count;
            mixer.FillStreams();
            mixer.Render(unheard.AsSpan(0, count * 2));
        }
    }

    public void Dispose()
    {
    }
}
