namespace Velmora.Server.Transport;

// What the game does while its server stays away.
public sealed partial class NetworkManager
{
    /// <summary>The ways out on offer. The newest belongs to what the player waits for.</summary>
    private static readonly List<WayOut> WaysOut = [];

    /// <summary>True while the player reads on without the server. What fails meanwhile is not worth a message.</summary>
    public bool IsOffline => State is ServerState.Left or ServerState.ComingBack or ServerState.HasToAsk;

    /// <summary>Whether the game there is has left its server.</summary>
    public static bool IsServerLeft => FindInstance() is { IsOffline: true };

    /// <summary>How long the server may say nothing. The game's own answers within milliseconds, unless a disk has to wake up first.</summary>
    private static TimeSpan Patience => TimeSpan.FromSeconds(link is null ? 15 : 8);

    internal static void OfferWayOut(WayOut? wayOut)
    {
        if (wayOut is not null)
            WaysOut.Add(wayOut);
    }

    internal static void WithdrawWayOut(WayOut? wayOut)
    {
        if (wayOut is not null)
            WaysOut.Remove(wayOut);
    }

    /// <summary>Lets go of the server: without a sign-in nothing waits for it any more.</summary>
    public void GoOffline()
    {
        SignOut();
        State = ServerState.Left;
        connecting?.Stop();
    }

    /// <summary>The player and the server are of one mind again.</summary>
    public void GoOnline() => State = ServerState.SignedIn;

    /// <summary>Begins with the server as a new run does.</summary>
    public void SignOut()
    {
        State = ServerState.SignedOut;
        oauthResponse = null;
    }

    /// <summary>The server is there, but only a login can bring it and the player together.</summary>
    public void WaitForLogin() => State = ServerState.HasToAsk;

    /// <summary>Tries once to sign in, and tells nobody else how that ends.</summary>
    public ServerAnswer LookForServer()
    {
        var answer = new ServerAnswer();
        StartTask(answer.EndWith(SignIn(answer)));
        return answer;
    }
}
