using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;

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

    /// <summary>
    /// Enters the latest round, which costs what both had agreed on, and costs it once. The player may have given up waiting for a server that
    /// was silent, and hears of the price again.
    /// </summary>
    private IEnumerator FollowRound(int plovraId, int episodeId, WayOut? wayOut)
    {
        FindRound();

        // The server has heard of it from this player, too. Only its answer was lost.
        if (Progress!.Round == Round)
            yield break;

        int ending = Progress.LatestEnding;
        if (ending == 0)
        {
            yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestStartOver(GroupScenarioIdentity, plovraId, episodeId), wayOut);
            yield break;
        }

        if (MasterDataManager.GetPlovraMasterData(plovraId) is not { IsFree: false })
            yield break;

        bool isOpen = Progress.OpenEndingIds.Contains(ending);
        EndingListResponse? list = null;
        yield return ServerRetry.UntilAccepted(
            () => ApiManager.Instance.RequestGetEndingList(Progress.PlayerId, LoadedScenarioSaveData), answer => list = answer, wayOut);
        if (list?.Endings.Find(each => each.EndingId == ending) is { } offer && EndingPrice.Tell(offer, isOpen) is { Length: > 0 } price)
            yield return AskToFollow(price);

        if (!isOpen)
            yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestOpenEnding(ending, Progress.PlayerId, LoadedScenarioSaveData), wayOut);
    }

    /// <summary>Ends when the player agrees. Who does not leaves the partner, and is asked again on coming back.</summary>
    private Outcome AskToFollow(string price)
    {
        var answer = new Outcome();
        ModalMessage.Show(new()
        {
            [ModalMessage.PARAM_TITLE_TEXT] = MasterDataManager.I18N("ENDING_FOLLOW_TITLE"),
            [ModalMessage.PARAM_MESSAGE_TEXT] = $"{MasterDataManager.I18N("ENDING_FOLLOW_DETAIL")}\n{price}",
            [ModalMessage.PARAM_CANCELBTN_TEXT] = MasterDataManager.I18N("MENU_LEAVE"),
            [ModalMessage.PARAM_CALLBACK_OK] = (Action)answer.Succeed,
            [ModalMessage.PARAM_CALLBACK_CANCEL] = (Action)LeaveRoom,
        });
        return answer;
    }
}
