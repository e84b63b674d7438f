using System.Net;

namespace Velmora.LocalServer;

/// <summary>A way into the server: who may come in there, and how far. Each request passes one.</summary>
internal sealed record Door
{
    /// <summary>What games must know to sign in; none when they need nothing.</summary>
    public string? ClientSecret { get; init; }

    /// <summary>Whether games may use their debug tools.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>Whether players of other machines come in here. They find what a game needs, and no more.</summary>
    public bool IsForGuests { get; init; }

    /// <summary>
    /// Lets games in and web pages not. A browser says which page sends a request. Where it doesn't, the page came from another server
    /// under a name that now leads here, and the request still names that one.
    /// </summary>
    public bool LetsIn(HttpContext context) =>
        context.Request.Headers.Origin.Count == 0 && (IsForGuests || IsOwnAddress(context.Request.Host, context.Connection));

    private static bool IsOwnAddress(HostString host, ConnectionInfo connection) =>
        host.Port == connection.LocalPort
        && (host.Host == "localhost" || (IPAddress.TryParse(host.Host, out IPAddress? address) && address.Equals(connection.LocalIpAddress)));
}
