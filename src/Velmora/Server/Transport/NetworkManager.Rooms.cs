using System.Collections;
using Velmora.Core.Constants.Server;

namespace Velmora.Server.Transport;

// The way to the room service, which listens where the game server does and knows the same tokens.
public sealed partial class NetworkManager
{
    /// <summary>A token that the rooms did not know.</summary>
    private static volatile string? refusedToken;

    /// <summary>Where the rooms are, and the token that opens them; nothing when the server is away. A game without a token signs in first.</summary>
    internal static Task<(Uri Address, string Token)?> FindRooms()
    {
        var found = new TaskCompletionSource<(Uri, string)?>();
        if (FindInstance() is { } network)
            network.StartTask(network.FindRooms(found));
        else
            found.SetResult(null);

        return found.Task;
    }

    internal static void RefuseToken(string token) => refusedToken = token;

    private IEnumerator FindRooms(TaskCompletionSource<(Uri Address, string Token)?> found)
    {
        yield return FindServer();
        if (!IsServerGone && (oauthResponse is null || oauthResponse.AccessToken == refusedToken))
            yield return SignIn(new ServerAnswer());

        found.SetResult(!IsServerGone && oauthResponse is { } login
            ? (new Uri($"{AppUrlConstants.GameServer}/rooms"), login.AccessToken)
            : null);
    }
}
