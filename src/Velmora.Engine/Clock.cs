namespace Velmora.Engine;

/// <summary>
/// The one clock of the game. It reads a <see cref="TimeProvider"/>, which tests replace by one that they move by hand.
/// </summary>
public static class Clock
{
    /// <summary>No frame lasts longer than this for the game, however long the machine took.</summary>
    public const float LongestFrame = 1f / 3f;

    private static TimeProvider source = TimeProvider.System;
    private static long startStamp;
    private static long frameStamp;

    static Clock() => Reset(TimeProvider.System);

    /// <summary>Seconds of game time that this frame adds: clamped, and scaled by <see cref="TimeScale"/>.</summary>
    public static float DeltaTime { get; private set; }

    /// <summary>Seconds of real time that this frame adds, clamped.</summary>
    public static float RealDeltaTime { get; private set; }

    /// <summary>Game time in seconds since the start, as of this frame.</summary>
    public static double Time { get; private set; }

    /// <summary>Real time in seconds since the start, as of this frame.</summary>
    public static double RealTime { get; private set; }

    /// <summary>Number of frames begun since the start.</summary>
    public static long FrameCount { get; private set; }

    /// <summary>How fast game time runs; 0 stands still.</summary>
    public static float TimeScale { get; set; } = 1;

    /// <summary>Frames a second that the loop aims at.</summary>
    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>What the clock reads, for whatever has to count time between two frames.</summary>
    public static TimeProvider Source => source;

    public static DateTime UtcNow => source.GetUtcNow().UtcDateTime;

    public static DateTime LocalNow => source.GetLocalNow().DateTime;

    internal static void BeginFrame(bool isHeld = false)
    {
        long now = source.GetTimestamp();
        double elapsed = source.GetElapsedTime(frameStamp, now).TotalSeconds;
        frameStamp = now;

        RealDeltaTime = (float)Math.Clamp(elapsed, 0, LongestFrame);
        DeltaTime = isHeld ? 0 : RealDeltaTime * Math.Max(0, TimeScale);
        Time += DeltaTime;
        RealTime = source.GetElapsedTime(startStamp, now).TotalSeconds;
        FrameCount++;
    }

    internal static void Reset(TimeProvider provider)
    {
        source = provider;
        startStamp = frameStamp = provider.GetTimestamp();
        DeltaTime = RealDeltaTime = 0;
        Time = RealTime = 0;
        FrameCount = 0;
        TimeScale = 1;
        TargetFrameRate = 60;
    }
}
