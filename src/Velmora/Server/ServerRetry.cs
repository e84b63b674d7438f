using System.Collections;
using Velmora.Engine.Tasks;
using Velmora.Server.Transport;

namespace Velmora.Server;

/// <summary>Repeats a request that has to succeed. It is a frame task of the page or scene that asks, and ends with that.</summary>
public static class ServerRetry
{
    private const float FirstPause = 1;
    private const float LongestPause = 30;

    /// <summary>
    /// Sends until the first success: in the next frame after the player has closed a dialog about the failure, otherwise after
    /// a pause that grows.
    /// </summary>
    /// <param name="request">Sends once.</param>
    /// <param name="wayOut">What the player can do meanwhile but try again; none where there is no other way.</param>
    public static IEnumerator UntilAccepted(Func<ServerAnswer> request, WayOut? wayOut = null)
    {
        NetworkManager.OfferWayOut(wayOut);
        try
        {
            for (float pause = FirstPause; ; pause = Math.Min(pause * 2, LongestPause))
            {
                ServerAnswer answer = request();
                yield return answer;
                if (answer.IsAccepted)
                    yield break;

                yield return answer.IsPlayerTold ? null : Wait.RealSeconds(pause);
            }
        }
        finally
        {
            NetworkManager.WithdrawWayOut(wayOut);
        }
    }

    /// <summary>The same for a request that brings something, which is handed over at its success.</summary>
    public static IEnumerator UntilAccepted<T>(Func<ServerAnswer<T>> request, Action<T> take, WayOut? wayOut = null)
    {
        ServerAnswer<T>? answer = null;
        yield return UntilAccepted(() => answer = request(), wayOut);
        take(answer!.Value!);
    }
}
