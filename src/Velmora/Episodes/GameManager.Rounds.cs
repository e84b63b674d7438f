using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.UI.Dialogs;
using Velmora.UI.Endings;

namespace Velmora.Episodes;

// The rounds of a story. For two, one begins whenever both have agreed to begin anew, with the first line or on the way to an ending. The
// server counts them for each of the two, so it takes the price of a round once, and whoever was cut off finds what the partner has begun.
// Who plays alone begins one on each way to an ending. The place that is given up for it knows its number before the server does: so the
// game finds out what came of it, whenever it ends, and the server passes over what was given up meanwhile.
public sealed partial class GameManager
{
    /// <summary>The round that the players are in, or are about to begin.</summary>
    public int Round { get; private set; }

    private static PlayerEndingData? Progress => UserDataManager.FindInstance()?.PlayerData;

    /// <summary>Both have agreed to begin anew.</summary>
    public void AgreeOnRound() => Round++;

    /// <summary>Both start from what the server has heard. What they had agreed on before it did is forgotten.</summary>
    public void FindRound() => Round = Progress?.LatestRound ?? 0;

    /// <summary>Whoever plays alone is about to give up their place for the way to an ending. Of two, both have agreed on that.</summary>
    public void GiveUpPlace()
    {
        if (!IsSolo)
            return;

        UserSaveData? place = FindPlace();
        Round = Math.Max(Round, Math.Max(Progress?.LatestRound ?? 0, place?.Round ?? 0)) + 1;
        if (place is null)
            return;

        place.OrderedRound = Round;
        WriteData(place);
    }

    /// <summary>
    /// The player waits no longer, and stays where they were. Should the server begin that way all the same, it gives back the price when it
    /// hears of the place. Behind the end of a story there is none to stay in.
    /// </summary>
    public void StayAtPlace()
    {
        if (!IsSolo || FindPlace() is not { IsReachChapterEnd: false } place)
            return;

        place.Outlast();
        WriteData(place);
    }

    /// <summary>The ending whose way the server has begun for a player who is elsewhere; 0 for none.</summary>
    public int FindWaitingEnding() =>
        IsSolo && FindPlace() is { OrderedRound: > 0 and var ordered } && Progress is { } play && play.LatestRound == ordered ? play.LatestEnding : 0;

    /// <summary>The server has begun a round of which this game has not heard, because the game or its partner's was cut off.</summary>
    private bool IsBehindRound(UserSaveData? save) => Progress is { } play && (IsSolo
        ? save is { IsGivenUp: true } && play.LatestRound == save.OrderedRound
        : (save?.Round ?? play.Round) < play.LatestRound);

    private UserSaveData? FindPlace() => MasterDataManager.GetPlovraMasterData(PackageName) is { } story
        ? LoadSaveData(story.PlovraId, story.FirstEpisodeId, DEFAULT_SAVE_SLOT)
        : null;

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
