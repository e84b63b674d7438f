namespace Velmora.Core.Constants.Server;

/// <summary>The addresses that the game opens or talks to.</summary>
public static class AppUrlConstants
{
    /// <summary>Where the game's own server listens, unless somebody else does.</summary>
    public const string LocalServer = "http://localhost:8000";

    public const string OAuthClientId = "2";

    private static string? gameServer;

    static AppUrlConstants() => GameLoop.Resetting += () => gameServer = null;

    /// <summary>The game server in use: that of the settings, until the game's own server tells another address.</summary>
    public static string GameServer
    {
        get => gameServer ?? (IsSafe(Settings.GameServer) ? Settings.GameServer : throw new InvalidOperationException(
            $"The game server's address, {Settings.GameServer}, has to begin with https."));
        set => gameServer = value;
    }

    public static string Api => $"{GameServer}/api";

    public static string OAuthToken => $"{GameServer}/oauth/token";

    public static string OAuthClientSecret => Settings.OAuthClientSecret;

    public static string PartnerSite => AddressOf(Settings.PartnerSiteHost, "", Uri.UriSchemeHttp);

    public static IReadOnlyList<string> SocialPages => Settings.SocialPages;

    public static string TermsOfUse => AddressOf(Settings.WebSiteHost, "ja/terms");

    public static string PrivacyPolicy => AddressOf(Settings.WebSiteHost, "en/privacy-poilicy");

    public static string LicenseInfo => AddressOf(Settings.WebSiteHost, "en/licenses");

    public static string Support => AddressOf(Settings.SupportHost, "");

    public static string AppleStorePage => Settings.AppleStorePage;

    /// <summary>Whether the settings name a store that sells the game.</summary>
    public static bool HasStore => Settings.AndroidStoreHost.Length > 0;

    /// <summary>Start of an app's page in the Android store; the package name follows.</summary>
    public static string AndroidStorePage => $"https://{Settings.AndroidStoreHost}/store/apps/details?id=";

    public static string LandingPage => AddressOf(Settings.SupportHost, "land.html", Uri.UriSchemeHttp);

    /// <summary>What leaves this machine is encrypted.</summary>
    private static bool IsSafe(string address) =>
        new Uri(address) is var uri && (uri.Scheme == Uri.UriSchemeHttps || (uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback));

    private static AppSettings Settings => AppSettings.Current;

    /// <summary>A page of a site; empty where the settings name no site.</summary>
    private static string AddressOf(string host, string page, string scheme = "https") => host.Length > 0 ? $"{scheme}://{host}/{page}" : "";
}
