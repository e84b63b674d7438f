namespace Velmora.Core.Util.Texts;

/// <summary>Times as whole seconds since 1970, the form in which saves and the server keep them.</summary>
public static class DateTimeUtility
{
    public static double NowUnixSeconds() => ToUnixSeconds(Clock.UtcNow);

    /// <summary>Seconds as hours, minutes and seconds: "01:02:05".</summary>
    public static string FormatCountdown(long seconds) => $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}";

    /// <summary>Whole seconds, rounded down, also before 1970.</summary>
    public static double ToUnixSeconds(DateTime time) => Math.Floor((time.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds);
}
