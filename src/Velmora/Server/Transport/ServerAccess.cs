using System.Net.Security;
using Velmora.Core.Constants.Server;

namespace Velmora.Server.Transport;

/// <summary>How games of two machines share one server: whose it is, and what the other player has to type.</summary>
public static class ServerAccess
{
    private static GuestServer? guest;

    static ServerAccess() => GameLoop.Resetting += () =>
    {
        guest = null;
        Invitation = "";
    };

    /// <summary>What a friend adds to the start of the game to play with this player; empty while the server is open to this machine only.</summary>
    public static string Invitation { get; internal set; } = "";

    /// <summary>Whether the game is a guest on the server of another machine.</summary>
    public static bool IsGuest => guest is not null;

    /// <summary>What that server wants to hear at the sign-in; none elsewhere.</summary>
    internal static string? ClientSecret => guest?.ClientSecret;

    /// <summary>Tells that server from others; none where the system's own check will do.</summary>
    internal static RemoteCertificateValidationCallback? IsGenuine => guest is null ? null : guest.IsGenuine;

    /// <summary>Has the game use the server of another machine.</summary>
    internal static void VisitServer(GuestServer server)
    {
        guest = server;
        AppUrlConstants.GameServer = server.Address.GetLeftPart(UriPartial.Authority);
        HttpTransfer.Know(server.Address, server.IsGenuine);
    }
}
