using System.Collections;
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
        yield return runner.ApplyState();
        yield return PlayChallenge(command, GameUIManager.Instance.OpenQTE(command));
        ServerLogSender.SendQTEResult();
    }

    public IEnumerator Play(BarrageQteCommand command)
    {
        yield return runner.ApplyState();

        if (PartnerLink.IsPair)
            yield return PartnerLink.Synchronise();

        Log.Info($"BarrageQTE. (TargetCount:{command.TargetCount} / TimeLimit:{command.TimeLimit})");
        yield return PlayChallenge(command, GameUIManager.Instance.OpenBarrageQTE(command));
        ServerLogSender.SendQTEMashResult();
    }

    public IEnumerator Play(GameOverCommand command)
    {
        yield return runner.ApplyState();

        if (PartnerLink.IsPair)
            yield return PartnerLink.Synchronise();

        foreach (string flag in GameOverCommand.SystemFlagResets)
            GameManager.Instance.SetSystemScenarioFlag(flag, false);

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

    private IEnumerator PlayChallenge(ScenarioCommand command, QTEPageWindow? page)
    {
        GameUIManager ui = GameUIManager.Instance;
        ui.IsEnableEventUI = ui.IsEnableQTE = true;
        ui.GameUI.Alive()?.OnOpenEventUI();

        try
        {
            while (page.Alive() is { IsFinished: false })
                yield return null;
        }
        finally
        {
            ui.GameUI.Alive()?.OnCloseEventUI();
            ui.IsEnableEventUI = ui.IsEnableQTE = false;
            page.Alive()?.Hide();
        }

        // A challenge is decided once: who comes back finds its outcome, not the challenge again.
        EventMemory.Forget(command);
        runner.Thread.CommandId = command.Id + 1;
        if (PartnerLink.IsPair)
            GameManager.Instance.KeepCommonPoint();
        else
            GameManager.Instance.SaveGame(shouldUpdateSyncPoint: false);
    }

    /// <summary>The id of the first check point of a key; 0 without one.</summary>
    private int FindCheckPoint(string key) => key.Length == 0
        ? 0
        : runner.Thread.Commands.OfType<CheckPointCommand>().FirstOrDefault(point => point.Key == key)?.Id ?? 0;
}
