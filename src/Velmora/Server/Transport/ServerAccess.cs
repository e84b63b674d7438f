using System.Net.Security;
using Velmora.Core.Configuration;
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
        HasNoNetwork = false;
    };

    /// <summary>What a friend adds to the start of the game to play with this player; empty while no other machine can come in.</summary>
    public static string Invitation { get; private set; } = "";

    /// <summary>The server is open to friends, but no network leads them here.</summary>
    public static bool HasNoNetwork { get; private set; }

    /// <summary>
    /// What the friend types in the game's folder, on a system that nobody here knows. Who plays without the sources has a friend who does, too.
    /// </summary>
    public static string StartOfFriend => SecondPlayer.IsPublished
        ? $"""
            Windows:
            .\Velmora.exe {Invitation}

            macOS, Linux:
            ./Velmora {Invitation}
            """
        : $"""
            macOS, Linux:
            ./play.sh {Invitation}

            Windows:
            dotnet run --project src/Velmora -- {Invitation}
            """;

    /// <summary>Whether the game is a guest on the server of another machine.</summary>
    public static bool IsGuest => guest is not null;

    /// <summary>What that server wants to hear at the sign-in; none elsewhere.</summary>
    internal static string? ClientSecret => guest?.ClientSecret;

    /// <summary>Tells that server from others; none where the system's own check will do.</summary>
    internal static RemoteCertificateValidationCallback? IsGenuine => guest is null ? null : guest.IsGenuine;

    /// <summary>Takes over what the server says of the way to it: address and code.</summary>
    internal static void Invite(string way)
    {
        string old = Invitation;
        HasNoNetwork = GuestServer.Read(way).Address.IsLoopback;
        Invitation = HasNoNetwork ? "" : $"--server {way}{StoryOption}";
        if (HasNoNetwork)
            Log.Warning("No friend on another machine can play with you: this one is in no network.");
        else if (Invitation != old)
            Log.Info($"A friend on another machine plays with you after one of these lines.\n{StartOfFriend}");
    }

    /// <summary>Has the game use the server of another machine.</summary>
    internal static void VisitServer(GuestServer server)
    {
        guest = server;
        AppUrlConstants.GameServer = server.Address.GetLeftPart(UriPartial.Authority);
        HttpTransfer.Know(server.Address, server.IsGenuine);
    }

    /// <summary>Has the friend come to the story that this player has chosen. All systems know these quotation marks.</summary>
    private static string StoryOption => MVPConfigAsset.ChosenStory switch
    {
        null => "",
        var story when story.Contains(' ') => $" --story \"{story}\"",
        var story => $" --story {story}",
    };
}
