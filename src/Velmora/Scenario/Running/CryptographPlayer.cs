using System.Collections;
using Velmora.Core.Constants;
using Velmora.Minigames;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Modules;
using Velmora.Services;
using Velmora.Stage;
using Velmora.UI.Game;

namespace Velmora.Scenario.Running;

/// <summary>Carries out dial locks.</summary>
internal sealed class CryptographPlayer(CommandRunner runner)
{
    private const string IsCorrect = $"{ScenarioSystemVariableNames.CryptographCorrect}==1";

    public IEnumerator Play(CryptographStartCommand start)
    {
        yield return runner.ApplyStateInSight();

        GameManager game = GameManager.Instance;
        bool isInputPerson = TurnsDials(start.CryptanalysisCharacter, start.SoloPlay);

        OpenBlock? block = runner.Blocks.Return(start.CryptographEnd);
        if (block is null)
        {
            if (isInputPerson && PartnerLink.IsPair)
                yield return PartnerLink.BeginEvent(start.SoloPlay, "CODE");

            block = runner.Blocks.Open(start.CryptographEnd, start.LifeNum, start.TimeLimit > 0);
        }

        if (game.LoadedSaveData is { } save)
        {
            save.CryptographInputCharacter = start.CryptanalysisCharacter;
            save.IsCryptographSoloPlay = start.SoloPlay;
            CanvasManager.SetTextTag(save);
        }

        if (block.LivesLeft == start.LifeNum)
            ServerLogContext.ResetChoiceContext();

        // Who left while the outcome was shown finds it, not the lock again.
        if (!block.Progress.IsDecided)
        {
            CommandRunner.SavePlace();
            CryptographData data = CreateData(start, isInputPerson, block.LivesLeft);
            yield return Ask(data, answer =>
            {
                block.LivesLeft = data.LifeCurrent;
                block.Progress.IsDecided = true;
                KeepAnswer(answer);
                CommandRunner.SavePlace();
            });
            TellLog(isInputPerson);
        }

        // A lock that is open stays so; any other can be tried again.
        block.Progress.IsDecided = game.GetScenarioFlag(IsCorrect);
        runner.SaveOutcomeWith(PartnerLink.IsPair && !start.SoloPlay ? game.KeepCommonPoint : () => game.SaveGame(shouldUpdateSyncPoint: !start.SoloPlay));
    }

    /// <summary>Shows the lock again, unless it is open.</summary>
    public IEnumerator? Play(CryptographRestartCommand restart)
    {
        if (restart.CryptographStart is { } start && restart.Id > runner.StartCommand && !IsSolved(start))
            runner.PlayAgain(start, start.CryptographEnd);

        return null;
    }

    public IEnumerator Play(CryptographEndCommand end)
    {
        yield return runner.ApplyState();

        if (PartnerLink.IsPair
            && GameManager.Instance.LoadedSaveData is { } save
            && TurnsDials(save.CryptographInputCharacter, save.IsCryptographSoloPlay))
            yield return PartnerLink.EndEvent(save.IsCryptographSoloPlay);

        GameUIManager ui = GameUIManager.Instance;
        runner.Blocks.Close(end);
        ui.EventPenaltyNum = 0;

        if (end.Clear)
            UIModule.ClearStage();
    }

    /// <summary>One of two turns the dials for both, unless each has a lock of their own.</summary>
    private static bool TurnsDials(string characterId, bool isOwnLock) => isOwnLock || PartnerLink.IsOwnCharacter(characterId);

    /// <summary>Of a lock that two have answered before they came back, only the flag still tells.</summary>
    private bool IsSolved(CryptographStartCommand start) =>
        runner.Blocks.Return(start.CryptographEnd)?.Progress.IsDecided
        ?? (PartnerLink.IsPair ? GameManager.Instance.GetScenarioFlag(IsCorrect) : EventMemory.Recall(start.CryptographEnd).IsDecided);

    private static CryptographData CreateData(CryptographStartCommand start, bool isInputPerson, int livesLeft) => new()
    {
        IsInputPerson = isInputPerson,
        CryptographImagePath = isInputPerson ? start.CryptographImagePath : start.PartnerCryptographImagePath,
        DiallockData = [.. start.DialLockData],
        DiallockCode = string.Join(',', start.DialLockCode),
        LifeMax = start.LifeNum,
        LifeCurrent = livesLeft,
        TimeLimitSec = start.TimeLimit,
        IsSoloPlay = start.SoloPlay || GameManager.Instance.IsSolo,
        HintDataList = [.. start.Hints.Select((hint, index) => new CryptographHintData
        {
            IsAnswer = hint.Type == CryptographHintCommand.HintType.Answer,
            HintText = hint.Text,
            HintImagePath = hint.ImagePath,
            HintKey = hint.Key,
            HintNo = Math.Min(index + 1, 3),
        })],
    };

    /// <summary>Shows the lock without the text box until the player is done.</summary>
    private static IEnumerator Ask(CryptographData data, Action<string> onAnswer)
    {
        GameUIManager ui = GameUIManager.Instance;
        bool wasHidden = ui.TextBoxHidden;
        bool hadButtons = ui.GameUI.Alive()?.Visible ?? false;
        bool isOpen = true;
        ui.TextBoxHidden = true;

        try
        {
            // The dials' values come with or without commas between.
            ui.OpenCryptograph(
                data, answer => onAnswer(answer.InputData.Replace(",", "", StringComparison.Ordinal)), () => isOpen = false);

            while (isOpen)
                yield return null;
        }
        finally
        {
            ui.TextBoxHidden = wasHidden;
            ui.GameUI.Alive()?.Visible = hadButtons;
        }
    }

    private static void KeepAnswer(string answer)
    {
        if (GameManager.Instance.LoadedSaveData is { } save)
            save.CryptographInputData = answer;

        CanvasManager.SwapTextTags[ScenarioFlagConstants.CryptographInputDataTag] = answer;
    }

    private static void TellLog(bool isInputPerson)
    {
        string answer = GameManager.Instance.LoadedSaveData?.CryptographInputData ?? "";
        ServerLogContext.PlayerAnswer = isInputPerson ? answer : null;
        ServerLogContext.MemberPlayerAnswer = isInputPerson ? null : answer;

        if (isInputPerson)
            ServerLogContext.Answers.Add(answer);

        if (ServerLogContext.CodeResultPending)
            ServerLogSender.SendCodeResult();
    }
}
