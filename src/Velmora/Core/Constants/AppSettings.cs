namespace Velmora.Core.Constants;

/// <summary>What a build of the game chooses for itself: its servers, its web pages and its keys.</summary>
public sealed record AppSettings
{
    private const string ResourcePath = "Constants/settings";

    /// <summary>The settings that this build brings along.</summary>
    public static AppSettings Current =>
        Resources.Load<AppSettings>(ResourcePath) ?? throw new FileNotFoundException($"The game lacks its settings, {ResourcePath}.json.");

    /// <summary>The game server's base address, with its scheme. Plain http is for this machine only.</summary>
    public required string GameServer { get; init; }

    public required string WebSiteHost { get; init; }

    public required string SupportHost { get; init; }

    public required string PartnerSiteHost { get; init; }

    /// <summary>The game's pages on three social networks.</summary>
    public required IReadOnlyList<string> SocialPages { get; init; }

    public required string AppleStorePage { get; init; }

    public required string AndroidStoreHost { get; init; }

    /// <summary>Names this build to the login of the game server.</summary>
    public required string OAuthClientSecret { get; init; }

    /// <summary>
    /// Initialisation vector of the files that the game encrypts in its cache: 32 bytes. A cached file can only be read
    /// with the one it was written with.
    /// </summary>
    public required string FileInitVector { get; init; }
}
