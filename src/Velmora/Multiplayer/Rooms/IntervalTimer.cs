namespace Velmora.Multiplayer.Rooms;

/// <summary>Tells whether more than its interval has passed since it was last restarted, whatever happens to frames meanwhile.</summary>
/// <param name="interval">In milliseconds.</param>
public sealed class IntervalTimer(int interval)
{
    private readonly TimeProvider time = Clock.Source;
    private long lastTick = Clock.Source.GetTimestamp();
    private bool isForced;

    public int Interval { get; set; } = interval;

    public bool IsEnabled { get; set; } = true;

    /// <summary>Stays true until the timer is restarted.</summary>
    public bool IsElapsed => IsEnabled && (isForced || time.GetElapsedTime(lastTick).TotalMilliseconds > Interval);

    public void Restart()
    {
        isForced = false;
        lastTick = time.GetTimestamp();
    }

    /// <summary>Makes the timer elapse at once.</summary>
    public void Expire() => isForced = true;
}
