namespace Velmora.Core.Constants.Server;

/// <summary>The addresses that the game opens or talks to.</summary>
public static class AppUrlConstants
{
    public const string LocalServer = "http://localhost:8000/";
    public const string OAuthClientId = "2";

    public static string Api => $"https://{Settings.GameServerHost}/api";

    public static string OAuthToken => $"https://{Settings.GameServerHost}/oauth/token";

    public static string OAuthClientSecret => Settings.OAuthClientSecret;

    public static string PartnerSite => $"http://{Settings.PartnerSiteHost}/";

    public static IReadOnlyList<string> SocialPages => Settings.SocialPages;

    public static string TermsOfUse => $"https://{Settings.WebSiteHost}/ja/terms";

    public static string PrivacyPolicy => $"https://{Settings.WebSiteHost}/en/privacy-poilicy";

    public static string Support => $"https://{Settings.SupportHost}/";

    public static string AppleStorePage => Settings.AppleStorePage;

    /// <summary>Start of an app's page in the Android store; the package name follows.</summary>
    public static string AndroidStorePage => $"https://{Settings.AndroidStoreHost}/store/apps/details?id=";

    public static string LandingPage => $"http://{Settings.SupportHost}/land.html";

    private static AppSettings Settings => AppSettings.Current;
}
