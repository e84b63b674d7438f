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
    /// <param name="request">Sends once, and calls the first action on success or the second one on failure.</param>
    public static IEnumerator UntilAccepted(Action<Action, Action> request)
    {
        for (float pause = FirstPause; ; pause = Math.Min(pause * 2, LongestPause))
        {
            var answer = new Outcome();
            bool wasTold = false;
            request(answer.Succeed, Refuse);
            yield return answer;
            if (answer.IsSuccess)
                yield break;

            yield return wasTold ? null : Wait.RealSeconds(pause);

            void Refuse()
            {
                wasTold = NetworkManager.IsAfterDialog;
                answer.Fail();
            }
        }
    }
}
