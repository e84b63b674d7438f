using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Server;

namespace Velmora.Episodes;

// The rounds of a story for two. One begins whenever both have agreed to begin anew, with the first line or on the way to an ending. The
// server counts them for each of the two, so it takes the price of a round once, and whoever was cut off finds what the partner has begun.
public sealed partial class GameManager
{
    /// <summary>The round that the two are in, or have just agreed to begin.</summary>
    public int Round { get; private set; }

    private static PlayerEndingData? Progress => UserDataManager.FindInstance()?.PlayerData;

    /// <summary>Both have agreed to begin anew.</summary>
    public void AgreeOnRound() => Round++;

    /// <summary>Both start from what the server has heard. What they had agreed on before it did is forgotten.</summary>
    public void FindRound() => Round = Progress?.LatestRound ?? 0;

    /// <summary>The server has heard of a round that this game has not begun, because the game or its partner's was cut off.</summary>
    private bool IsBehindRound(UserSaveData? save) => !IsSolo && Progress is { } play && (save?.Round ?? play.Round) < play.LatestRound;

    /// <summary>Enters the latest round. What it costs was agreed on, and is paid once.</summary>
    private IEnumerator FollowRound(int plovraId, int episodeId, WayOut? wayOut)
    {
        FindRound();
        int ending = Progress!.LatestEnding;
        if (ending == 0)
            yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestStartOver(GroupScenarioIdentity, plovraId, episodeId), wayOut);
        else if (!Progress.OpenEndingIds.Contains(ending) && MasterDataManager.GetPlovraMasterData(plovraId) is { IsFree: false })
            yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestOpenEnding(ending, Progress.PlayerId, LoadedScenarioSaveData), wayOut);
    }
}
