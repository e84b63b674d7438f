using Velmora.Core.Constants.Server;

namespace Velmora.Server.Transport;

/// <summary>The sets of headers that go with a batch, made anew for each. What is not here goes without any of its own.</summary>
internal static class ApiHeaders
{
    public static Dictionary<string, string> Login => new()
    {
        [ApiHeaderNames.AppVersion] = AppUtility.GetAppVersion(),
        [ApiHeaderNames.OsType] = AppUtility.GetOsType(),
        [ApiHeaderNames.OsVersion] = AppUtility.GetOsVersion(),
        [ApiHeaderNames.VersionCheck] = "1",
        [ApiHeaderNames.CountryCode] = AppUtility.GetCountryCode(),
        [ApiHeaderNames.DeviceName] = AppUtility.GetDeviceName(),
        [ApiHeaderNames.Referrer] = AppUtility.GetReferrer(),
        [ApiHeaderNames.AppType] = AppUtility.GetAppTypeId(),
        [ApiHeaderNames.PackageName] = AppUtility.GetPackageName(),
    };

    public static Dictionary<string, string> Progress => new()
    {
        [ApiHeaderNames.AppVersion] = AppUtility.GetAppVersion(),
        [ApiHeaderNames.OsType] = AppUtility.GetOsType(),
        [ApiHeaderNames.Referrer] = AppUtility.GetReferrer(),
        [ApiHeaderNames.VersionCheck] = "1",
        [ApiHeaderNames.PackageName] = AppUtility.GetPackageName(),
    };

    public static Dictionary<string, string> Version => new()
    {
        [ApiHeaderNames.AppVersion] = AppUtility.GetAppVersion(),
        [ApiHeaderNames.OsType] = AppUtility.GetOsType(),
        [ApiHeaderNames.VersionCheck] = "1",
    };

    public static Dictionary<string, string> Languages => new()
    {
        [ApiHeaderNames.VersionCheck] = "0",
        [ApiHeaderNames.AppType] = AppUtility.GetAppTypeId(),
        [ApiHeaderNames.PackageName] = AppUtility.GetPackageName(),
    };

    public static Dictionary<string, string> AppType => new() { [ApiHeaderNames.AppType] = AppUtility.GetAppTypeId() };

    /// <summary>A failure shows no dialog.</summary>
    public static Dictionary<string, string> Quiet => new() { [ApiHeaderNames.IgnoreError] = "1" };

    /// <summary>A failure shows no dialog, and the server is not told of it either.</summary>
    public static Dictionary<string, string> Silent => new() { [ApiHeaderNames.IgnoreError] = "1", [ApiHeaderNames.Report] = "1" };
}
