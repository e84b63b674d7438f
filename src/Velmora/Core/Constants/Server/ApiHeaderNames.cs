namespace Velmora.Core.Constants.Server;

/// <summary>HTTP headers of the game server's protocol.</summary>
public static class ApiHeaderNames
{
    public const string AppVersion = "X-appVersion";
    public const string OsType = "X-osType";
    public const string OsVersion = "X-osVersion";
    public const string VersionCheck = "X-versionCheck";
    public const string CountryCode = "X-countryCode";
    public const string DeviceName = "X-deviceName";

    /// <summary>Of an answer: one of <see cref="ApiStatusCodes"/>.</summary>
    public const string Status = "X-Status";

    /// <summary>"1" takes a failed answer straight to the caller, without the error dialog.</summary>
    public const string IgnoreError = "X-ignoreError";

    /// <summary>"1" keeps a failure of this request from being reported to the server.</summary>
    public const string Report = "X-report";

    public const string Referrer = "X-referrer";
    public const string AdvertisingId = "X-adid";

    /// <summary>Of a request: "1" when analytics records ride along. Of an answer: "0" switches their recording off.</summary>
    public const string Analytics = "X-analytics";

    public const string PackageName = "X-packagename";
    public const string AppType = "X-appType";
    public const string LanguageId = "X-langId";
}
