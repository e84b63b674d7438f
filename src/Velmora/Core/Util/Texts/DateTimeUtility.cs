namespace Velmora.Core.Util.Texts;

/// <summary>Times as whole seconds since 1970, the form in which saves and the server keep them.</summary>
public static class DateTimeUtility
{
    public static double NowUnixSeconds() => ToUnixSeconds(Clock.UtcNow);

    /// <summary>Whole seconds, rounded down, also before 1970.</summary>
    public static double ToUnixSeconds(DateTime time) => Math.Floor((time.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds);
}
