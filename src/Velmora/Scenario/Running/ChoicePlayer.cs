using System.Collections;
using Velmora.Core.Constants;
using Velmora.Data.Master;
using Velmora.Data.User;
using Velmora.Debug.Preview;
using Velmora.Engine.Drawing;
using Velmora.Engine.Tasks;
using Velmora.Multiplayer;
using Velmora.Multiplayer.Steps;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;
using Velmora.Scenario.Modules;
using Velmora.Services;
using Velmora.Stage;
using Velmora.UI.Dialogs;
using Velmora.UI.Game;
using Velmora.UI.Game.Choice;
using Velmora.UI.Game.Hud;

namespace Velmora.Scenario.Running;

/// <summary>Carries out choices.</summary>
internal sealed class ChoicePlayer(CommandRunner runner)
{
    private readonly BranchMemory memory = new(ScenarioSystemVariableNames.ChoiceSelectedIdFormat);

    /// <summary>Asks the player, and goes on inside the option that was taken.</summary>
    public IEnumerator Play(ChoiceStartCommand start)
    {
        // A story can resume at a choice, whose time must not run before the player sees it.
        yield return runner.ApplyStateInSight();

        if (start.Options.Count == 0)
        {
            runner.Thread.CommandId = start.End.Id;
            yield break;
        }

        if (start.IsObjectChoice)
        {
            CommandRunner.SavePlace();
            yield return ShowButtonsDuring(AskForObject(start));
        }
        else
        {
            GameManager.Instance.AutoStop();
            PrepareLog(start);
            OpenBlock? block = runner.Blocks.Return(start.End);
            bool isFirstTime = block is null && !SceneMemory.Has(start);
            if (block is null)
            {
                if (SpeaksToServer(start.NoSync) && runner.Blocks.OutermostChoice is null)
                    yield return PartnerLink.BeginEvent(
                        start.NoSync, start.NoSync || start.AnswerCharaId.Length > 0 ? "CHOICE" : "MAJORITY_CHOICE");

                block = runner.Blocks.Open(start.End, start.LifeNum, start.TimeLimit > 0);
            }

            if (start.LifeNum < 1 && !start.SaveSelection)
                block.Taken.Clear();

            if (start.LifeNum > 0 && block.LivesLeft < 1)
            {
                GameManager.Instance.GoToGameOver(start.End.Id);
                yield break;
            }

            CommandRunner.SavePlace();
            yield return ShowButtonsDuring(AskForOption(start, block, isFirstTime));
        }

        memory.Store(runner.Thread, start, start.Options, start.End);
        if (!PartnerLink.IsPair)
            runner.SaveOutcomeWith(CommandRunner.SavePlace);
    }

    public IEnumerator Play(ChoiceRestartCommand restart)
    {
        if (restart.ChoiceStart is not { } start || restart.Id <= runner.StartCommand)
            yield break;

        if (PartnerLink.IsPair && !start.IsOfOne && !restart.NoSync)
            yield return PartnerLink.SynchroniseRestart();

        runner.PlayAgain(start, start.End);
    }

    public IEnumerator Play(ChoiceEndCommand end)
    {
        yield return runner.ApplyState();

        GameUIManager ui = GameUIManager.Instance;
        if (SpeaksToServer(end.NoSync) && runner.Blocks.OutermostChoice == end)
            yield return PartnerLink.EndEvent(end.NoSync);

        runner.Blocks.Close(end);
        ui.EventPenaltyNum = 0;

        if (end.Clear)
            UIModule.ClearStage();
    }

    /// <summary>Returns the id to go on with: towards the position in the choice, or the way that was taken then.</summary>
    public int Replay(ChoiceStartCommand start)
    {
        if (start.Options.Count == 0)
            return start.End.Id;

        // Two come back to where their last common choice has led them, which can be two ways.
        bool isOver = runner.StartCommand >= start.End.Id;
        if (runner.IsUnread)
            AgreeAlone(start);

        if (AnswerType(start) is PlayType.Group)
            runner.Reunion = isOver || GameManager.Instance.GetScenarioFlag($"{ScenarioSystemVariableNames.ChoiceMatch}==1") ? null : start.End;

        if (isOver)
            return memory.Recall(start, start.End) ?? ((runner.IsUnread ? FindWayOn(start) : start.Options[^1]).Id + 1);

        ChoiceCommand option = start.Options.Last(option => option.Id <= runner.StartCommand);
        if (option.Id < runner.StartCommand)
            return memory.Enter(runner.Thread, option, start, start.Options, start.End);

        // The position is the option itself, so the player has yet to choose.
        runner.PlayFrom(start);
        return start.Id;
    }

    /// <summary>What a reader has taken at last who is behind the choice: neither an option that leads back to it nor one that ends the game.</summary>
    private ChoiceCommand FindWayOn(ChoiceStartCommand start)
    {
        ScenarioCommand end = start.End;
        foreach (ChoiceCommand option in Enumerable.Reverse(start.Options))
        {
            if (!runner.Thread.Commands.Take(end.Id).Skip(option.Id).Any(command => command is GameOverCommand || (command as ChoiceRestartCommand)?.ChoiceStart == start))
                return option;

            end = option;
        }

        return start.Options[^1];
    }

    /// <summary>Who is asked finds the menu, also on a stage that was cleared: the buttons have gone with its text box. The story can hide them.</summary>
    private static IEnumerator ShowButtonsDuring(IEnumerator question)
    {
        GameHudDisplay? buttons = GameUIManager.Instance.GameUI.Alive();
        bool wereShown = buttons is { Visible: true };
        buttons?.Visible = wereShown || !UIModule.HidesButtons;
        yield return question;
        buttons.Alive()?.Visible = wereShown;
    }

    /// <summary>
    /// Lets the player choose a thing of the stage, through a button over each of them. Keys choose what the button lies over; a finger
    /// means what showed where it came down, also within the bounds of something else.
    /// </summary>
    private IEnumerator AskForObject(ChoiceStartCommand start)
    {
        ChoiceCommand? touched = null;
        List<ChoiceObjectItem> buttons = [];

        // The small things come last, and so on top: nobody could choose by keyboard what lies wholly under something else.
        foreach (ChoiceCommand option in start.Options.OrderByDescending(FindSize))
        {
            if (GameUIManager.Instance.OfferObject(option.Text, () => Take(Input.WasButtonReleased(0) ? touched : option)) is { } button)
            {
                button.Pressed.Add(() => touched = FindOptionAtPointer(start) ?? (IsSmall(option) ? option : null));
                buttons.Add(button);
            }
            else
            {
                runner.Tell(option, $"There is no \"{option.Text}\" on the stage now, so nobody can choose it.");
            }
        }

        if (buttons.Count == 0)
            GoOnWithout(start);

        try
        {
            while (runner.Thread.CommandId == start.Id)
                yield return null;
        }
        finally
        {
            foreach (ChoiceObjectItem button in buttons.Where(button => !button.IsDestroyed))
                button.SceneObject.Destroy();
        }

        static float FindSize(ChoiceCommand option) => CanvasManager.FindArea(option.Text) is { } area ? area.Width * area.Height : 0;

        // Who points into the hole of a ring means the ring. What spans half the stage is meant only where it shows.
        static bool IsSmall(ChoiceCommand option) =>
            CanvasManager.FindArea(option.Text, isSeen: true) is not { } area || area.Width * area.Height < Screen.Width * Screen.Height / 2f;

        void Take(ChoiceCommand? option)
        {
            if (option is not null)
                runner.Thread.CommandId = option.Id + 1;
        }
    }

    /// <summary>What cannot be chosen, such as the rain in front of all, is in nobody's way.</summary>
    private static ChoiceCommand? FindOptionAtPointer(ChoiceStartCommand start) =>
        CanvasManager.HitTest(countsFigures: true, among: [.. start.Options.Select(option => option.Text)]) is { } name
            ? start.Options.Find(option => option.Text == name)
            : null;

    private static void PrepareLog(ChoiceStartCommand start)
    {
        ServerLogContext.ResetChoiceContext();
        ServerLogContext.IsTimeLimit = start.TimeLimit > 0 ? 1 : 0;
        ServerLogContext.IsNumberLimit = start.LifeNum > 0 ? 1 : 0;
        ServerLogContext.IsFlagAppearance = start.Options.Exists(option => option.FlagName.Length > 0) ? 1 : 0;
    }

    private IEnumerator AskForOption(ChoiceStartCommand start, OpenBlock block, bool isFirstTime)
    {
        GameUIManager ui = GameUIManager.Instance;
        PlayType answerType = AnswerType(start);

        // To who watches, every option looks closed. The one who answers knows.
        bool hasWay = answerType is PlayType.Viewer || start.Options.Exists(option => ChoicePayment.CanTake(option, block.Taken));
        ChoiceSelectPageWindow? page = hasWay ? ui.OpenChoiceSelect(start, answerType, isFirstTime, block.LivesLeft, block.Taken) : null;
        var choice = new ChoiceStep(PartnerLink.IsPair ? PartnerLink.Controller.Steps : null, answerType)
        {
            OnMet = () => page.Alive()?.StartCountdown(),
            CanPay = id => ChoicePayment.CanPay(FindOption(start, id)),
            Pay = (id, onPaid) => ChoicePayment.Pay(FindOption(start, id), onPaid),
            ShowPartnerAnswer = ShowPartnerAnswer,
            AskAgain = AskAgain,
        };
        page?.OnAnswer = choice.Answer;
        if (!hasWay)
            choice.Answer(ChoiceStep.NoWay);

        if (ui.EventPenaltyNum >= GameUIManager.MaxPenalties)
            choice.Answer(ChoiceStep.Abort);

        FrameTask? answering = null;

        try
        {
            ui.GameUI.Alive()?.OnOpenEventUI();
            ui.IsEnableEventUI = true;
            answering = runner.Thread.StartTask(PartnerLink.IsPair ? PartnerLink.WaitForPartner(choice.Run(), IsWaiting) : choice.Run());

            // A jump leads out of the choice.
            while (answering.IsRunning && runner.Thread.CommandId == start.Id)
                yield return null;
        }
        finally
        {
            answering?.Stop();
            ui.IsEnableEventUI = false;
            ui.GameUI.Alive()?.OnCloseEventUI();
            page.Alive()?.Hide();
        }

        if (choice.Taken != 0)
            Settle(start, block, choice, answerType);

        bool IsWaiting() => choice.IsAnswered || (answerType is PlayType.Viewer && PartnerLink.IsPartnerAway);

        void AskAgain(int id, bool isUpToPartner)
        {
            page.Alive()?.AskAgain();
            ChoicePayment.TellRefusal(FindOption(start, id), isUpToPartner);
        }

        IEnumerator ShowPartnerAnswer(int id)
        {
            if (id == ChoiceStep.ReadOn)
            {
                GlobalSceneManager.CallPlayerBack();
                AnnounceNotice.Show(PartnerName.Fill(MasterDataManager.I18N("CHOICE_READ_ON_PARTNER")));
                yield break;
            }

            page.Alive()?.OnChoiceByPartner(id);
            yield return Wait.Seconds(1);
        }
    }

    /// <summary>Goes on with the option that was taken, or behind the choice when the time was up.</summary>
    private void Settle(ChoiceStartCommand start, OpenBlock block, ChoiceStep choice, PlayType answerType)
    {
        GameManager game = GameManager.Instance;
        if (answerType is PlayType.Group)
        {
            runner.Reunion = choice.IsMatch ? null : start.End;
            game.SetSystemScenarioFlag(ScenarioSystemVariableNames.ChoiceMatch, choice.IsMatch && choice.Taken != ChoiceStep.Abort);
        }
        else if (choice.Taken != ChoiceStep.Abort)
        {
            AgreeAlone(start);
        }

        if (!choice.IsMatch)
            AnnounceNotice.Show(string.Format(MasterDataManager.I18N("CHOICE_NO_MATCH"), PartnerName.AtStart));

        if (choice.Taken == ChoiceStep.Abort)
        {
            game.GoToGameOver(start.End.Id);
        }
        else if (choice.Taken == ChoiceStep.NoWay)
        {
            GoOnWithout(start);
        }
        else if (choice.Taken == ChoiceStep.ReadOn)
        {
            runner.Thread.CommandId = start.End.Id;
        }
        else
        {
            TellLog(answerType);
            FindOption(start, choice.Taken).Execute(game.Engine);
            if (choice.IsMatch)
            {
                block.Taken.Add(runner.Thread.CommandId);
                block.LivesLeft = Math.Max(block.LivesLeft - 1, 0);
            }
        }

        if (PartnerLink.IsPair && answerType is not PlayType.SoloNoSync)
            runner.SaveOutcomeWith(game.KeepCommonPoint);
    }

    /// <summary>An author who looks at a story for two alone takes the same as the partner who is not there, or would never come past the choice.</summary>
    private static void AgreeAlone(ChoiceStartCommand start)
    {
        if (GameManager.Instance is { IsSolo: true, GroupScenarioPlayerSaveDataDict.Count: > 1 } game && !start.IsOfOne && start.AnswerCharaId.Length == 0)
            game.SetSystemScenarioFlag(ScenarioSystemVariableNames.ChoiceMatch, true);
    }

    /// <summary>Nothing is left to choose. That is no loss: the story goes on behind the choice.</summary>
    private void GoOnWithout(ChoiceStartCommand start)
    {
        runner.Tell(start, "Nothing of this choice can be taken now, so the story goes on behind it.");
        runner.Thread.CommandId = start.End.Id;
    }

    /// <summary>The partner's answer is an id of theirs, which a story of another edition may not have.</summary>
    private static ChoiceCommand FindOption(ChoiceStartCommand start, int id) => start.Options.Find(option => option.Id == id) ?? start.Options[0];

    private static void TellLog(PlayType answerType)
    {
        UserDataManager.FindInstance()?.UserLocal.IsChoiced = true;
        ServerLogContext.ChoiceSelected = true;
        ServerLogContext.IsSelect = answerType is PlayType.Viewer ? "0" : "1";
        if (answerType is not PlayType.Viewer)
            return;

        ServerLogContext.SelectId = null;
        ServerLogSender.SendChoiceResult();
    }

    private static PlayType AnswerType(ChoiceStartCommand start)
    {
        if (GameManager.Instance.IsSolo || EditorInteractManager.IsInEditorMode || EditorInteractManager.IsInPreviewMode)
            return PlayType.Solo;

        if (start.AnswerCharaId.Length == 0 || UserDataManager.FindInstance() is null)
            return start.NoSync ? PlayType.SoloNoSync : PlayType.Group;

        return PartnerLink.IsOwnCharacter(start.AnswerCharaId) ? PlayType.Solo : PlayType.Viewer;
    }

    /// <summary>Of two players who choose together, one speaks to the server; who chooses alone does it alone.</summary>
    private static bool SpeaksToServer(bool isNoSync) => PartnerLink.IsPair && (isNoSync || PartnerLink.IsMaster);
}
