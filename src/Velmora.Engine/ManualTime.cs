namespace Velmora.Engine;

/// <summary>Time that moves only when told to; the clock of every run without a window.</summary>
public sealed class ManualTime : TimeProvider
{
    private long ticks;

    /// <summary>The wall clock's reading at the start.</summary>
    public DateTimeOffset Start { get; set; } = new(2026, 1, 1, 12, 0, 0, TimeSpan.Zero);

    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeZoneInfo LocalTimeZone => Zone;

    public override long GetTimestamp() => ticks;

    public override DateTimeOffset GetUtcNow() => Start.AddTicks(ticks);

    public void Advance(TimeSpan time) => ticks += time.Ticks;
}
