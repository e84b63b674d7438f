using System.Collections;
using Velmora.Core.Constants;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Events;
using Velmora.Services;
using Velmora.UI.Game;
using Velmora.UI.Game.Hud;
using Velmora.UI.Game.Screens;

namespace Velmora.Scenario.Running;

/// <summary>Carries out the event timer, challenges and game overs.</summary>
internal sealed class EventPlayer(CommandRunner runner)
{
    public IEnumerator Play(TimerShowCommand command)
    {
        GameEventTimer? timer = GameUIManager.FindInstance()?.GameEventTimer.Alive();

        if (command.Show)
            timer?.Open();
        else
            timer?.Hide();

        yield return runner.ApplyState();
    }

    public IEnumerator Play(TimingQteCommand command)
    {
        yield return runner.ApplyStateInSight();
        if (SkipDecided(command))
            yield break;

        bool isAlone = command.SoloPlay || !PartnerLink.IsPair;
        TimingStep? step = isAlone ? null : new(PartnerLink.Controller.Steps);

        // The light begins to run for both at once.
        if (step is not null)
            yield return PartnerLink.WaitForPartner(step.Begin());

        yield return PlayChallenge(command, GameUIManager.Instance.OpenQTE(command), isAlone, () => step is null ? null : Decide(step));
        ServerLogSender.SendQTEResult();
    }

    public IEnumerator Play(BarrageQteCommand command)
    {
        yield return runner.ApplyStateInSight();
        if (SkipDecided(command))
            yield break;

        if (PartnerLink.IsPair)
            yield return PartnerLink.Synchronise();

        Log.Info($"BarrageQTE. (TargetCount:{command.TargetCount} / TimeLimit:{command.TimeLimit})");
        yield return PlayChallenge(command, GameUIManager.Instance.OpenBarrageQTE(command), isAlone: !PartnerLink.IsPair);
        ServerLogSender.SendQTEMashResult();
    }

    public IEnumerator Play(GameOverCommand command)
    {
        yield return runner.ApplyState();

        if (PartnerLink.IsPair)
            yield return PartnerLink.Synchronise();

        foreach (string flag in GameOverCommand.SystemFlagResets)
            GameManager.Instance.SetSystemScenarioFlag(flag, false);

        // The choice whose option has ended the game may have had a time.
        GameUIManager.Instance.GameEventTimer.Alive()?.Hide();

        // Leaving doesn't undo what was lost. Who comes back to it sees the last picture first.
        GameManager.Instance.SaveGame(shouldUpdateSyncPoint: false);
        while (GameUIManager.Instance.LockedNext)
            yield return null;

        int revertId = FindCheckPoint(command.Revert);
        int skipId = FindCheckPoint(command.Skip);
        GameUIManager ui = GameUIManager.Instance;
        if (ui.FadeScreen.Alive() is { } screen)
            screen.Fade(FadeScreenUI.FadeType.OUT, 0.5f, OpenPage, FadeScreenUI.FadeColor.BLACK);
        else
            OpenPage();

        runner.Thread.STATUS = CommandThread.COMMAND_STATUS.TERMINATED;

        void OpenPage() => ui.OpenGameOver(revertId, skipId, command.Reason);
    }

    /// <summary>Two players have won when both have stopped the light in time. Who did hears that the other one did not.</summary>
    private static IEnumerator Decide(TimingStep step)
    {
        GameManager game = GameManager.Instance;
        bool hasWon = game.GetScenarioFlag($"{ScenarioSystemVariableNames.QteResult}==1");
        bool hasPartnerWon = false;
        yield return PartnerLink.WaitForPartner(step.Decide(hasWon, won => hasPartnerWon = won));
        game.SetSystemScenarioFlag(ScenarioSystemVariableNames.QteResult, hasWon && hasPartnerWon);
        ServerLogContext.QTEMemberIsCleared = hasPartnerWon ? "1" : "0";
        if (hasWon && !hasPartnerWon)
            yield return PartnerLink.TellPartnerFailed();
    }

    /// <param name="command">What asks for the challenge.</param>
    /// <param name="page">Where it is played.</param>
    /// <param name="isAlone">The partner has no part in it.</param>
    /// <param name="decide">Comes between the player's own result and the end of the page.</param>
    private IEnumerator PlayChallenge(ScenarioCommand command, QTEPageWindow? page, bool isAlone, Func<IEnumerator?>? decide = null)
    {
        CommandRunner.SavePlace();
        GameUIManager ui = GameUIManager.Instance;
        ui.IsEnableEventUI = ui.IsEnableQTE = true;
        ui.GameUI.Alive()?.OnOpenEventUI();

        try
        {
            while (page.Alive() is { IsFinished: false })
                yield return null;

            yield return decide?.Invoke();
        }
        finally
        {
            ui.GameUI.Alive()?.OnCloseEventUI();
            ui.IsEnableEventUI = ui.IsEnableQTE = false;
            page.Alive()?.Hide();
        }

        EventMemory.Forget(command);
        runner.SaveOutcomeWith(isAlone ? () => GameManager.Instance.SaveGame(shouldUpdateSyncPoint: false) : GameManager.Instance.KeepCommonPoint);
    }

    /// <summary>A challenge is decided once: who left while the outcome was shown goes on behind it.</summary>
    private static bool SkipDecided(ScenarioCommand command)
    {
        bool isDecided = EventMemory.Recall(command).IsDecided;
        if (isDecided)
            EventMemory.Forget(command);

        return isDecided;
    }

    /// <summary>The id of the first check point of a key; 0 without one.</summary>
    private int FindCheckPoint(string key) => key.Length == 0
        ? 0
        : runner.Thread.Commands.OfType<CheckPointCommand>().FirstOrDefault(point => point.Key == key)?.Id ?? 0;
}
