using Velmora.Engine;

namespace Velmora.Core.Constants;

/// <summary>What a build of the game chooses for itself: its servers, its web pages and its keys.</summary>
public sealed record AppSettings
{
    static AppSettings() => GameLoop.Resetting += () => Current = new AppSettings();

    public static AppSettings Current { get; set; } = new();

    public string GameServerHost { get; init; } = "game.velmora.example";

    public string WebSiteHost { get; init; } = "www.velmora.example";

    public string SupportHost { get; init; } = "support.velmora.example";

    public string PartnerSiteHost { get; init; } = "partner.velmora.example";

    /// <summary>The game's pages on three social networks.</summary>
    public IReadOnlyList<string> SocialPages { get; init; } =
    [
        "https://one.social.example/velmora",
        "https://two.social.example/velmora",
        "https://three.social.example/velmora",
    ];

    public string AppleStorePage { get; init; } = "https://apple.store.example/velmora";

    public string AndroidStoreHost { get; init; } = "android.store.example";

    /// <summary>Names this build to the login of the game server.</summary>
    public string OAuthClientSecret { get; init; } = "";

    /// <summary>Initialisation vector of the files that the game encrypts in its cache: 32 bytes.</summary>
    public string FileInitVector { get; init; } = "QM4RWX8L-K2PYV6NA-HZ3DCE7U-BF9GS";
}
