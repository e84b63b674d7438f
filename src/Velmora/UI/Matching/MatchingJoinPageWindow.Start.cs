using System.Collections;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Multiplayer.Rooms.Values;
using Velmora.Server;
using Velmora.Server.Answers;
using Velmora.Services;
using Velmora.Services.Platform;
using Velmora.UI.Framework.Managers;
using Velmora.UI.Game.Hud;

namespace Velmora.UI.Matching;

// How the two games agree to start: one asks the server where the pair stands, and both go there.
public sealed partial class MatchingJoinPageWindow
{
    /// <summary>True once a pair that was playing already was sent on without anybody's pressing a button, until one of them goes.</summary>
    private bool hasStartedItself;

    /// <summary>What the server is being asked; of no use any more once the friend has gone.</summary>
    private FrameTask? question;

    private static PlovraMasterData? Story => MasterDataManager.GetPlovraMasterData(AppUtility.GetPackageName());

    private static MatchingSceneState PartnerState => Partner?.MatchingSceneState.Value ?? MatchingSceneState.None;

    /// <summary>These two have read here before; and not with somebody whose place the friend has taken.</summary>
    private bool HasStoryBegun => IsKeptRoom && KeptRoom.Friend == Session.GetPartnerNickname();

    private void FollowPartner()
    {
        switch (state)
        {
            case PageState.Wait when IsPartnerHere:
                state = PageState.Ready;
                break;

            case PageState.Ready when !IsPartnerHere:
                state = PageState.Wait;
                break;

            case PageState.Ready when !isCreator && PartnerState is MatchingSceneState.SyncStart:
                CloseFarewell();
                state = PageState.StartWait;
                Say(MatchingSceneState.SyncStart);
                break;

            // A friend who comes back to a story that has begun need not wait for a button.
            case PageState.Ready when isCreator && !hasStartedItself && HasStoryBegun && farewell.Alive() is null:
                hasStartedItself = true;
                OnClickStart();
                break;

            case PageState.SyncStart when PartnerState is MatchingSceneState.SyncStart:
                state = PageState.WaitResponseRoomConfirm;
                question = StartTask(ConfirmRoom());
                break;

            // A friend who is on the way into the story need not be called back because this player has started, too.
            case PageState.SyncStart when Partner is { IsOnWay: true }:
            case PageState.StartWait:
                FollowDecision();
                break;

            case PageState.VersionErrorSyncWait when PartnerState is MatchingSceneState.None:
                EndVersionError();
                break;
        }
    }

    private void OnClickStart()
    {
        if (state is not PageState.Ready || !isCreator)
            return;

        state = PageState.SyncStart;
        WaitBusily();
        Say(MatchingSceneState.SyncStart);
    }

    /// <summary>
    /// The friend's game does what the creator's has heard from the server. A friend who is not the creator any more decides nothing: that
    /// is up to this player then.
    /// </summary>
    private void FollowDecision()
    {
        MatchingSceneState decision = PartnerState;
        if (Partner is { IsOnWay: true } && Client!.Room!.RoomProperties.PlayerId.GetValue() > 0)
        {
            CloseFarewell();
            state = PageState.WaitResponseRoomConfirm;
            question = StartTask(FindPlay(decision));
        }
        else if (decision is MatchingSceneState.VersionErrorPartner or MatchingSceneState.VersionErrorAll)
            LeaveTooOld(isFriendToo: decision is MatchingSceneState.VersionErrorAll);
        else if (decision is MatchingSceneState.VersionErrorSelf)
            StayForNewerGame();
        else if (decision is MatchingSceneState.None || isCreator)
            ResetToWait();
    }

    /// <summary>Asks the server where the pair stands. The friend's game hears of it once the number of the play is known in the room.</summary>
    private IEnumerator ConfirmRoom()
    {
        RoomConfirmResponse? answer = null;
        yield return ServerRetry.UntilAccepted(
            () => ApiManager.Instance.RequestRoomConfirm(
                Session.GetGroupScenarioIdentity(),
                Story?.PlovraId ?? 0,
                AppUtility.GetAppVersion(),
                AppUtility.GetOsType(),
                Partner?.AppVersion.Value?.Name ?? "",
                Partner?.AppVersion.Value?.OsType ?? ""),
            heard => answer = heard,
            GameManager.WayOutOfRoom);
        if (!IsConfirming)
            yield break;

        if (answer!.Error is { } problem)
        {
            Refuse(problem);
            yield break;
        }

        CustomProperty<int> number = Client!.Room!.RoomProperties.PlayerId;
        number.SetValue(answer.PlayerData.PlayerId);
        while (IsConfirming && !number.IsTold)
            yield return null;

        if (IsConfirming)
        {
            StartPlay(
                answer.IsExistScenarioSaveData ? MatchingSceneState.GotoRestartEpisode
                    : answer.PlayerData.IsClear ? MatchingSceneState.GotoTitle
                    : MatchingSceneState.GotoAvatar,
                isOwnDecision: true);
        }
    }

    /// <summary>Which play it is only the server can say: it names the folder of the saves, and a friend might name another one.</summary>
    private IEnumerator FindPlay(MatchingSceneState decision)
    {
        var play = new UserScenarioSaveData { PlovraID = Story?.PlovraId ?? 0, PartnerMatchingIdentifier = Session.GetPartnerNickname() };
        yield return ServerRetry.UntilAccepted(() => ApiManager.Instance.RequestGetPlayerData(play, isQuiet: false), GameManager.WayOutOfRoom);
        if (IsConfirming)
            StartPlay(decision, isOwnDecision: false);
    }

    /// <summary>False as soon as the friend has gone; a line that is made again changes nothing.</summary>
    private bool IsConfirming =>
        (state is PageState.NetworkRetryWait ? stateBeforeRetry : state) is PageState.WaitResponseRoomConfirm;

    private void Refuse(RoomConfirmResponse.Problem problem)
    {
        StopWaiting();
        if (problem.Kind is RoomConfirmResponse.ErrorKind.Version)
        {
            state = PageState.VersionErrorSyncWait;
            Say(problem.Target switch
            {
                RoomConfirmResponse.ErrorTarget.Self => MatchingSceneState.VersionErrorSelf,
                RoomConfirmResponse.ErrorTarget.Partner => MatchingSceneState.VersionErrorPartner,
                _ => MatchingSceneState.VersionErrorAll,
            });
            return;
        }

        state = PageState.None;
        Tell(problem.TitleI18nKey ?? "TITLE_ERROR", problem.DescI18nKey ?? "STORY_NOT_STARTED", ResetToWait);
    }

    /// <summary>The friend's game has heard.</summary>
    private void EndVersionError()
    {
        MatchingSceneState error = Own!.MatchingSceneState.Value;
        if (error is MatchingSceneState.VersionErrorPartner)
            StayForNewerGame();
        else
            LeaveTooOld(isFriendToo: error is MatchingSceneState.VersionErrorAll);
    }

    /// <summary>Who has the newer game waits here for the friend's, or for somebody else.</summary>
    private void StayForNewerGame()
    {
        ResetToWait();
        Tell("VERSIONS_TITLE", "VERSION_FRIEND_OLDER");
    }

    /// <summary>Only a server that both are too old for is meant by the usual words.</summary>
    private void LeaveTooOld(bool isFriendToo) => LeaveRoom(() => Tell(
        isFriendToo ? "" : "VERSIONS_TITLE", isFriendToo ? "FORCE_UPDATE_MESSAGE" : "VERSION_FRIEND_NEWER", () => GoTo(CreateOrFindPage)));

    /// <summary>From here on both games know where the other one is: the friend who is back in the lobby calls this one there.</summary>
    private void StartPlay(MatchingSceneState decision, bool isOwnDecision)
    {
        state = PageState.None;
        KeptRoom.Remember(Client!.Room!.Name, Session.GetPartnerNickname());
        GameManager.Instance.FindRound();
        Say(decision);
        UIManager.Instance.FadeCanvas(false, () =>
        {
            StopWaiting();
            GameHeaderUI.Request_BallonHelp_PauseStop = true;
            ServerLogContext.RestartPending = isOwnDecision && decision is MatchingSceneState.GotoRestartEpisode;
            if (decision is MatchingSceneState.GotoTitle)
            {
                // The server knows that the story was read to its end, even if this game was closed before it did.
                GameManager.DeleteSaveData(Story?.PlovraId ?? 0, Story?.FirstEpisodeId ?? 0, GameManager.DEFAULT_SAVE_SLOT);
                GlobalSceneManager.LoadTitleScene();
                return;
            }

            AttributionManager.FindInstance()?.SendFirstMatching(GameManager.Instance.GroupScenarioIdentity?.PlayerId ?? 0);
            ServerLogSender.SendMatchingFinish();
            if (decision is MatchingSceneState.GotoAvatar)
                GlobalSceneManager.LoadAvatarScene();
            else
                AppManager.Instance.StartLastEpisodeGroupScenario(onFailed: Open);
        });
    }
}
