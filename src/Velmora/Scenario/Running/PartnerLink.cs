using System.Collections;
using Velmora.Core.Constants;
using Velmora.Core.Constants.Templates;
using Velmora.Data.User;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Server;
using Velmora.Services;
using Velmora.UI.Framework;

namespace Velmora.Scenario.Running;

/// <summary>What a script has to do with the partner of a two-player story, and with the server on behalf of both.</summary>
internal static class PartnerLink
{
    private const string HasFailed = $"{ScenarioSystemVariableNames.CharacterBranchFailed}==1";
    private const string WasTold = $"{ScenarioSystemVariableNames.PartnerFailureDisplayed}==1";

    /// <summary>Seconds that a player waits for the partner before being told.</summary>
    private const float Patience = 0.7f;

    /// <summary>Two play the story, whether or not the partner can be reached now.</summary>
    public static bool IsPair => !GameManager.Instance.IsSolo;

    /// <summary>Whether this player speaks to the server for both.</summary>
    public static bool IsMaster => GroupScenarioManager.FindInstance() is { IsHost: true };

    /// <summary>One of the two is cut off, or has closed the game.</summary>
    public static bool IsPartnerAway => !Controller.Pair.IsTogether;

    public static GroupScenarioPlaybackController Controller => GameManager.Instance.GroupScenarioPlaybackController.Alive()
        ?? throw new InvalidOperationException("Two players need a controller that keeps them in step.");

    /// <summary>
    /// Whether a matter of one character is this player's. Of two players it is always exactly one's, also when neither has the character.
    /// </summary>
    public static bool IsOwnCharacter(string characterId)
    {
        UserDataManager? user = UserDataManager.FindInstance();
        if (!IsPair || user?.UserScenarioSaveDataIndividual is not { } own)
            return true;

        return own.GetCharacter() == characterId
            || (user.PartnerUserScenarioSaveDataIndividual?.GetCharacter() != characterId && Controller.Pair.HasLastWord);
    }

    /// <summary>Waits until both players stand on this command.</summary>
    public static IEnumerator Synchronise() =>
        WaitForPartner(SyncPoint.Meet(Controller.Steps, GameManager.Instance.SaveCommonPoint));

    /// <summary>Waits until both players are about to repeat their choice.</summary>
    public static IEnumerator SynchroniseRestart() => WaitForPartner(SyncPoint.Meet(Controller.Steps));

    /// <summary>Takes a step together. When the partner lets the player wait, the player is told.</summary>
    /// <param name="step">What both do.</param>
    /// <param name="isWaiting">Whether it is the partner's turn; without it, always.</param>
    public static IEnumerator WaitForPartner(IEnumerator step, Func<bool>? isWaiting = null)
    {
        HXUIBase? notice = null;
        float waited = 0;
        bool hadToWait = false;
        FrameTask task = Controller.StartTask(step);

        try
        {
            while (task.IsRunning)
            {
                waited = isWaiting?.Invoke() == false ? 0 : waited + Clock.RealDeltaTime;
                if (waited < Patience)
                    EndWait();
                else if (notice is null && !GlobalSceneManager.IsShowModal<HXUIModal>())
                {
                    // In front of another dialog it would take the taps from that one.
                    notice = ModalWaitingScenario.Show(ModalWaitingScenario.Visibility.Visible);
                }

                hadToWait = waited >= Patience;
                yield return null;
            }

            EndWait();
        }
        finally
        {
            task.Stop();
            notice.Alive()?.Hide();
        }

        void EndWait()
        {
            notice.Alive()?.Hide();
            notice = null;
            if (hadToWait)
                GlobalSceneManager.CallPlayerBack();
        }
    }

    /// <summary>Tells the server that a choice or a dial lock begins, until it has heard.</summary>
    public static IEnumerator BeginEvent(bool isAnotherAct, string eventType) => Ask(game =>
        ApiManager.Instance.RequestGroupEpisodeEventBegin(game.GroupScenarioIdentity, game.LoadedSaveData!, isAnotherAct, eventType));

    /// <summary>Tells the server that it is over, until it has heard.</summary>
    public static IEnumerator EndEvent(bool isAnotherAct) => Ask(game =>
        ApiManager.Instance.RequestGroupEpisodeEventEnd(game.GroupScenarioIdentity, game.LoadedSaveData!, isAnotherAct));

    /// <summary>Tells a player who has not failed, once, that the partner has.</summary>
    public static IEnumerator TellFailures()
    {
        GameManager game = GameManager.Instance;
        if (game.LoadedSaveData is not { } save)
            yield break;

        bool hasPartnerFailed = Controller.Pair.PartnerChapterFlags.Check(HasFailed);
        ServerLogContext.SelfBranchFailed |= save.ChapterFlags.Check(HasFailed);
        ServerLogContext.PartnerBranchFailed |= hasPartnerFailed;
        if (save.ChapterFlags.Check(WasTold) || !(hasPartnerFailed || save.ChapterFlags.Check(HasFailed)))
            yield break;

        game.SetSystemScenarioFlag(ScenarioSystemVariableNames.PartnerFailureDisplayed, true);
        if (save.ChapterFlags.Check(HasFailed))
            yield break;

        yield return TellPartnerFailed();
    }

    /// <summary>Says for a moment that the partner has failed.</summary>
    public static IEnumerator TellPartnerFailed()
    {
        HXUIModal? notice = GlobalSceneManager.ShowModal<HXUIModal>(ModalTemplateTable.PartnerFailed, hideOtherModals: false);
        while (notice.Alive() is not null)
            yield return null;
    }

    private static IEnumerator Ask(Func<GameManager, ServerAnswer> send) =>
        GlobalSceneManager.Busily(ServerRetry.UntilAccepted(() => send(GameManager.Instance), GameManager.WayOutOfRoom));
}
