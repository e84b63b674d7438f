using System.Collections;

namespace Velmora.Server.Transport;

// What the game does while its server stays away.
public sealed partial class NetworkManager
{
    /// <summary>How the player can go on without the server just now. Who hears that it does not answer is offered this beside another try.</summary>
    public static Action? WayOn { get; set; }

    /// <summary>True while the player reads on without the server. What fails meanwhile is not worth a message.</summary>
    public bool IsOffline { get; private set; }

    /// <summary>How long the server may say nothing. The game's own lies on this machine and answers within milliseconds.</summary>
    private static TimeSpan Patience => TimeSpan.FromSeconds(link is null ? 15 : 5);

    /// <summary>Lets go of the server: without a sign-in nothing waits for it any more.</summary>
    public void GoOffline()
    {
        IsOffline = true;
        oauthResponse = null;
    }

    /// <summary>The player and the server are of one mind again.</summary>
    public void GoOnline() => IsOffline = false;

    /// <summary>Tries once to sign in, and tells nobody else how that ends.</summary>
    public IEnumerator LookForServer(Outcome outcome)
    {
        yield return SignIn(outcome.Succeed);
        outcome.Fail();
    }
}
