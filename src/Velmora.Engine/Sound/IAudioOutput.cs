namespace Velmora.Engine.Sound;

/// <summary>Takes the mixer's sound away at the pace of real time, which is the clock of every voice.</summary>
public interface IAudioOutput : IDisposable
{
    /// <summary>Called once a frame with the real seconds that passed since the last one.</summary>
    void Advance(double seconds);
}
