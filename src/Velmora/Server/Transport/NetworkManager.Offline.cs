using System.Collections;

namespace Velmora.Server.Transport;

// What the game does while its server stays away.
public sealed partial class NetworkManager
{
    /// <summary>What a player who hears that the server does not answer can do but try again.</summary>
    public static OtherWay? WayOn { get; set; }

    /// <summary>True while the player reads on without the server. What fails meanwhile is not worth a message.</summary>
    public bool IsOffline { get; private set; }

    /// <summary>Whether the game there is has left its server.</summary>
    public static bool IsServerLeft => FindInstance() is { IsOffline: true };

    /// <summary>How long the server may say nothing. The game's own answers within milliseconds, unless a disk has to wake up first.</summary>
    private static TimeSpan Patience => TimeSpan.FromSeconds(link is null ? 15 : 8);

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

    /// <summary>A way on without the server.</summary>
    /// <param name="Message">The key of the text that tells of it.</param>
    /// <param name="Caption">The key of its name on the button.</param>
    /// <param name="Take">Goes there.</param>
    public sealed record OtherWay(string Message, string Caption, Action Take);
}
