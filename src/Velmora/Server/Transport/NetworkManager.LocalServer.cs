using System.Collections;
using System.Net;
using System.Net.Sockets;
using Velmora.Core.Constants.Server;

namespace Velmora.Server.Transport;

// The server that the game brings along, where the settings name no other one.
public sealed partial class NetworkManager
{
    private static LocalServerLink? link;

    static NetworkManager() => GameLoop.Resetting += () =>
    {
        link?.Dispose();
        link = null;
        WaysOut.Clear();
    };

    /// <summary>The game was started without letting in players of other machines.</summary>
    public static bool IsForThisMachine => link is { LetsGuestsIn: false };

    /// <summary>True when it does not start. Whoever else listens at its usual address must not hear the player's password.</summary>
    private static bool IsServerGone => link is { IsOpen: false };

    /// <summary>Lets the game find or start its own server, which keeps its data in this file. Without this call it looks for none.</summary>
    /// <param name="data">The data file.</param>
    /// <param name="isNeededSoon">Lets the server get ready while the first pictures are on their way.</param>
    /// <param name="letsGuestsIn">Whether players of other machines may use it, too.</param>
    public static void UseLocalServer(string data, bool isNeededSoon = false, bool letsGuestsIn = false)
    {
        link = AppUrlConstants.GameServer == AppUrlConstants.LocalServer ? new LocalServerLink(data, letsGuestsIn) : null;
        if (isNeededSoon)
            link?.Connect();
    }

    /// <summary>To be called where the player is about to invite a friend: since the start the machine may have changed networks.</summary>
    public static void RenewInvitation() => link?.RenewInvitation();

    /// <summary>The address that this machine's own name stands for; "0.0.0.0" when there is none.</summary>
    public static string LocalIPAddress()
    {
        try
        {
            return $"{Dns.GetHostAddresses(Dns.GetHostName(), AddressFamily.InterNetwork).FirstOrDefault() ?? IPAddress.Any}";
        }
        catch (SocketException)
        {
            return $"{IPAddress.Any}";
        }
    }

    /// <summary>Waits until that server is there. One that is gone is started again.</summary>
    private static IEnumerator FindServer()
    {
        if (link is null)
            yield break;

        Task<string?> search = link.Connect();
        while (!search.IsCompleted)
            yield return null;

        if (search.Result is { } address)
            AppUrlConstants.GameServer = address;
    }
}
