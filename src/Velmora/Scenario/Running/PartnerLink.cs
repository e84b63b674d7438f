using System.Collections;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Data.Stories;
using Velmora.Data.User;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Rooms;
using Velmora.Server;
using Velmora.Services;
using Velmora.UI.Framework;
using Velmora.UI.Game;

namespace Velmora.Scenario.Running;

/// <summary>What a script has to do with the partner of a two-player story, and with the server on behalf of both.</summary>
internal static class PartnerLink
{
    private const string HasFailed = $"{ScenarioSystemVariableNames.CharacterBranchFailed}==1";
    private const string WasTold = $"{ScenarioSystemVariableNames.PartnerFailureDisplayed}==1";

    public static bool IsConnected => GroupScenarioManager.FindInstance() is { IsConnected: true };

    /// <summary>Whether this player speaks to the server for both.</summary>
    public static bool IsMaster => Client is { IsLocalPlayerMaster: true };

    private static GroupScenarioClient? Client => GroupScenarioManager.FindInstance()?.Client;

    /// <summary>Whether this player has the character; without an avatar the player has every one.</summary>
    public static bool IsOwnCharacter(string characterId) =>
        UserDataManager.FindInstance()?.UserScenarioSaveDataIndividual is not { } own || own.GetCharacter() == characterId;

    /// <summary>Waits until both players stand on this command.</summary>
    public static IEnumerator Synchronise() =>
        WaitForPartner((controller, onSynced) => controller.StartSyncCommand(onSynced));

    /// <summary>Waits until both players are about to repeat their choice.</summary>
    public static IEnumerator SynchroniseRestart() =>
        WaitForPartner((controller, onSynced) => controller.StartSyncRestartChoiceCommand(onSynced));

    /// <summary>Tells the server that a choice or a dial lock begins, until it has heard.</summary>
    public static IEnumerator BeginEvent(bool isAnotherAct, string eventType) => Ask(game =>
        ApiManager.Instance.RequestGroupEpisodeEventBegin(game.GroupScenarioIdentity, game.LoadedSaveData!, isAnotherAct, eventType));

    /// <summary>Tells the server that it is over, until it has heard.</summary>
    public static IEnumerator EndEvent(bool isAnotherAct) => Ask(game =>
        ApiManager.Instance.RequestGroupEpisodeEventEnd(game.GroupScenarioIdentity, game.LoadedSaveData!, isAnotherAct));

    /// <summary>Tells a player who has not failed, once, that the partner has.</summary>
    public static IEnumerator TellFailures()
    {
        if (Client?.Room is not { } room)
            yield break;

        if (IsNoticeDue(room))
        {
            bool isClosed = false;
            HXUIBase? notice = GlobalSceneManager.ShowModal<HXUIModal>(
                ModalTemplateTable.PartnerFailed, [], _ => isClosed = true, hideOtherModals: false);

            while (!isClosed && notice.Alive() is not null)
                yield return null;

            GameManager.Instance.SetSystemScenarioFlag(ScenarioSystemVariableNames.PartnerFailureDisplayed, true);
        }

        foreach (GroupPlayer player in room.Players.Values.Where(player => player.ChapterFlags.Check(HasFailed)))
        {
            if (player == room.LocalPlayer)
                ServerLogContext.SelfBranchFailed = true;
            else
                ServerLogContext.PartnerBranchFailed = true;
        }
    }

    private static bool IsNoticeDue(GroupRoom room)
    {
        ScenarioFlags? saved = GameManager.Instance.LoadedSaveData?.ChapterFlags;
        ScenarioFlags? own = room.LocalPlayer?.ChapterFlags;
        if (saved?.Check(WasTold) == true || own?.Check(WasTold) == true)
            return false;

        if (saved?.Check(HasFailed) != true && own?.Check(HasFailed) != true)
            return room.Players.Values.Any(player => player != room.LocalPlayer && player.ChapterFlags.Check(HasFailed));

        GameManager.Instance.SetSystemScenarioFlag(ScenarioSystemVariableNames.PartnerFailureDisplayed, true);
        return false;
    }

    private static IEnumerator WaitForPartner(Func<GroupScenarioPlaybackController, Action, bool> start)
    {
        bool isSynced = false;
        HXUIBase? notice = GameUIManager.Instance.ShowWaitingScenario(isTimed: false, ModalWaitingScenario.Visibility.None);

        try
        {
            // A controller that refuses would never answer; the story then goes on alone.
            if (GameManager.Instance.GroupScenarioPlaybackController.Alive() is not { } controller
                || !start(controller, () => isSynced = true))
                yield break;

            while (!isSynced)
                yield return null;
        }
        finally
        {
            notice.Alive()?.Hide();
        }
    }

    private static IEnumerator Ask(Func<GameManager, ServerAnswer> send)
    {
        HXUIBase? loading = GameUIManager.Instance.ShowLoading(hideOtherModals: true, HXUIManager.LoadingKind.Normal);

        try
        {
            yield return ServerRetry.UntilAccepted(() => send(GameManager.Instance));
        }
        finally
        {
            loading.Alive()?.Hide();
        }
    }
}
