using System.Collections;
using Velmora.Debug.Preview;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Scenario.Commands.Events;
using Velmora.Scenario.Modules;
using Velmora.Stage;
using Velmora.UI.Game;
using static Velmora.Scenario.CommandThread;

namespace Velmora.Scenario.Running;

/// <summary>
/// Carries out a script. Commands before the start are replayed: they only build the scene state, so that a saved position
/// comes back in one step. From the start on they are played: they show, wait and ask.
/// </summary>
internal sealed class CommandRunner
{
    private readonly bool stopsBehindStart;
    private readonly LinePlayer lines;
    private readonly ChoicePlayer choices;
    private readonly ConditionPlayer conditions;
    private readonly CryptographPlayer cryptographs;
    private readonly EventPlayer events;
    private Action? saveOutcome;
    private bool hasResumed;

    public CommandRunner(CommandThreadV1 thread, int startCommand, bool stopsBehindStart)
    {
        Thread = thread;
        StartCommand = startCommand;
        this.stopsBehindStart = stopsBehindStart;
        lines = new LinePlayer(this);
        choices = new ChoicePlayer(this);
        conditions = new ConditionPlayer(this);
        cryptographs = new CryptographPlayer(this);
        events = new EventPlayer(this);
    }

    public CommandThreadV1 Thread { get; }

    /// <summary>The first command that is played, or the start of the block that began once more.</summary>
    public int StartCommand { get; private set; }

    public OpenBlocks Blocks { get; } = new();

    /// <summary>The end of the choice in which two players have taken different options; none when they have taken the same.</summary>
    public ChoiceEndCommand? Reunion { get; set; }

    /// <inheritdoc cref="CommandThread.IsReadAlone"/>
    public bool IsReadAlone => Thread.CommandId < Reunion?.Id
        || Thread.IsProccessingCharacterBranchList.Any()
        || Thread.Commands.Take(Thread.CommandId).Any(start => start switch
        {
            ChoiceStartCommand choice => choice.IsOfOne && choice.End.Id > Thread.CommandId,
            CryptographStartCommand dials => dials.SoloPlay && dials.CryptographEnd.Id > Thread.CommandId,
            _ => false,
        });

    /// <summary>
    /// Nobody has read the command that is replayed, for an author began behind it. What it does to the flags happens now, and the story
    /// finds the way of a reader who comes here.
    /// </summary>
    public bool IsUnread => GameManager.Instance.LoadedSaveData?.UnreadFrom <= Thread.CommandId;

    private bool IsPlaying => Thread.CommandId >= StartCommand;

    public IEnumerator Run()
    {
        bool hasPlayed = false;
        while (GetCommand(Thread.CommandId, Thread.Commands) is { } command)
        {
            if (command is ChoiceStartCommand or CryptographStartCommand)
            {
                if (!hasPlayed)
                    SceneMemory.Recall(command);
                else if (command.Id != StartCommand)
                    SceneMemory.Forget(command);
            }

            if (IsPlaying)
            {
                hasPlayed = true;
                GameManager.Instance.LoadedSaveData?.UnreadFrom = null;
                EditorInteractManager.OnCommandExecute(command.Id);
                if (Play(command) is { } steps)
                    yield return steps;

                if (Thread.IsTerminated)
                    yield break;

                // A block leads on by itself.
                if (Thread.CommandId == command.Id)
                    Thread.CommandId++;

                SaveOutcome();
            }
            else
            {
                Thread.CommandId = Replay(command);
                SceneStateManager.DropApplyRequest();
            }

            if (IsPlaying && SceneStateManager.IsApplyRequested)
                yield return ApplyState();

            while (SceneStateManager.Busy())
                yield return null;

            if (stopsBehindStart && Thread.CommandId > StartCommand)
            {
                yield return ApplyState();
                yield break;
            }

            if (Thread.STATUS == COMMAND_STATUS.TERMINATING)
            {
                Thread.STATUS = COMMAND_STATUS.TERMINATED;
                yield break;
            }

            if (IsPlaying && PartnerLink.IsPair)
                yield return PartnerLink.TellFailures();
        }

        // Who comes back to the end of a script sees its last picture first, and two begin together there too.
        if (!hasPlayed)
            yield return ApplyState();

        Thread.STATUS = COMMAND_STATUS.END;
        GameManager.FindInstance()?.EndChapterScenario();
    }

    /// <summary>
    /// The story asks something, or has its answer. Who plays alone and leaves now comes back to just that, and nothing before it
    /// happens twice. Two players come back to a place where both stood.
    /// </summary>
    public static void SavePlace()
    {
        if (!PartnerLink.IsPair)
            GameManager.Instance.SaveGame(shouldUpdateSyncPoint: false);
    }

    /// <summary>
    /// What was asked is decided, which is saved where the story goes on. That is not the next command when the way through a block
    /// ends there, or when the block begins once more.
    /// </summary>
    public void SaveOutcomeWith(Action save) => saveOutcome = save;

    /// <summary>Tells the author of a mistake that only shows while the story is played.</summary>
    public void Tell(ScenarioCommand command, string mistake) => Log.Mistake($"{Thread.Name}:{command.Line}: {mistake}");

    /// <summary>Puts the scene state on stage, as soon as the thread may show it.</summary>
    public IEnumerator ApplyState()
    {
        Thread.BecomeReady();

        while (Thread.STATUS != COMMAND_STATUS.PLAYING)
            yield return null;

        ResumeCountdowns();
        SceneStateManager.ApplyState(Thread.Engine);

        try
        {
            CanvasManager.ApplyLoad();
        }
        catch (Exception error)
        {
            // A picture that goes wrong must not end the story.
            Log.Exception(error);
        }

        const int CommandsAhead = 20;
        CanvasManager.Prepare(Thread.Commands.Skip(Thread.CommandId).Take(CommandsAhead).SelectMany(NamesIn));
    }

    /// <summary>The same before the story asks something. Whoever is in the menu then would lose time, or all of it, without knowing.</summary>
    public IEnumerator ApplyStateInSight()
    {
        yield return ApplyState();
        while (GameUIManager.FindInstance() is { IsMenuEnd: false })
            yield return null;
    }

    /// <summary>Goes back to the start of a block and plays from there.</summary>
    public void PlayFrom(ScenarioCommand blockStart) => Thread.CommandId = StartCommand = blockStart.Id;

    /// <summary>The same once more, in a block that was played.</summary>
    public void PlayAgain(ScenarioCommand blockStart, ScenarioCommand blockEnd)
    {
        SceneMemory.Keep(blockStart);
        Blocks.CloseInside(blockStart, blockEnd);
        EventMemory.ForgetInside(blockStart, blockEnd);
        PlayFrom(blockStart);
    }

    /// <summary>Whoever comes back into a block that has a countdown finds it running on.</summary>
    private void ResumeCountdowns()
    {
        if (hasResumed)
            return;

        hasResumed = true;
        foreach (ScenarioCommand command in Thread.Commands.Take(StartCommand))
        {
            if (command is ChoiceStartCommand { TimeLimit: > 0 } choice && choice.Id < StartCommand && choice.End.Id > StartCommand)
                Blocks.Resume(choice.End, choice.LifeNum, choice.TimeLimit, timer => timer.ChoiceSelectRoot);
            else if (command is CryptographStartCommand { TimeLimit: > 0 } cryptograph && cryptograph.CryptographEnd.Id > StartCommand)
                Blocks.Resume(cryptograph.CryptographEnd, cryptograph.LifeNum, cryptograph.TimeLimit, timer => timer.CryptographRoot);
        }
    }

    /// <summary>All words of a command that may name a thing on stage.</summary>
    private static IEnumerable<string> NamesIn(ScenarioCommand command) => command switch
    {
        FunctionCommand function => function.Arguments,
        TagCommand tag => [tag.Name],
        _ => [],
    };

    /// <summary>
    /// Whether a command ends a step when it is played: what should happen once has happened then. Only with the same steps does
    /// a replayed scene become the one that was left.
    /// </summary>
    private static bool EndsStep(ScenarioCommand command) => SceneStateManager.IsApplyRequested || command
        is not (TagCommand or FunctionCommand or ClearCommand or CheckPointCommand or PurchaseCommand
            or ChoiceCommand or ChoiceRestartCommand or CryptographRestartCommand or ConditionCommand or ConditionStartCommand);

    private void SaveOutcome()
    {
        if (GetCommand(Thread.CommandId, Thread.Commands) is ChoiceCommand or ConditionCommand or ChoiceRestartCommand or CryptographRestartCommand)
            return;

        saveOutcome?.Invoke();
        saveOutcome = null;
    }

    /// <summary>Brings the scene state up to a command before the start, and returns the id to go on with.</summary>
    private int Replay(ScenarioCommand command)
    {
        if (command is TextCommand or TagCommand or FunctionCommand && !CommonModule.TellsChoice(command))
            lines.Offer(command);

        if (EndsStep(command))
            SceneStateManager.GetState().ResetImmediate();

        switch (command)
        {
            case ClearCommand or ChoiceEndCommand { Clear: true } or CryptographEndCommand { Clear: true } or ConditionEndCommand { EndScreenClear: true }:
                UIModule.ClearStage();
                break;
            case ChoiceStartCommand start:
                return choices.Replay(start);
            case ConditionStartCommand start:
                return conditions.Replay(start);
            case ChoiceCommand option:
                return option.End.Id;
            case ConditionCommand branch:
                return branch.End.Id;
            case SetExpressionCommand { Expression.Length: > 0 } set when IsUnread:
                GameManager.Instance.SetSystemScenarioFlag(set.Expression);
                break;
            case ResetExpressionCommand reset when IsUnread:
                LinePlayer.Reset(reset);
                break;
        }

        return command.Id + 1;
    }

    /// <summary>Carries a command out; what of it takes time comes back as steps.</summary>
    private IEnumerator? Play(ScenarioCommand command)
    {
        switch (command)
        {
            case TagCommand or FunctionCommand:
                lines.Offer(command);
                return null;
            case ClearCommand:
                UIModule.ClearStage();
                return null;
            case ChoiceCommand option:
                Thread.CommandId = option.End.Id;
                return null;
            case ConditionCommand branch:
                Thread.CommandId = branch.End.Id;
                return null;
            case ConditionStartCommand start:
                conditions.Play(start);
                return null;
        }

        return command switch
        {
            TextCommand text => lines.Play(text),
            WaitCommand wait => lines.Play(wait),
            WaitSyncCommand => lines.PlaySync(),
            SetExpressionCommand set => lines.Play(set),
            ResetExpressionCommand reset => lines.Play(reset),
            ChoiceStartCommand start => choices.Play(start),
            ChoiceRestartCommand restart => choices.Play(restart),
            ChoiceEndCommand end => choices.Play(end),
            ConditionEndCommand end => conditions.Play(end),
            CryptographStartCommand start => cryptographs.Play(start),
            CryptographRestartCommand restart => cryptographs.Play(restart),
            CryptographEndCommand end => cryptographs.Play(end),
            TimerShowCommand timer => events.Play(timer),
            TimingQteCommand challenge => events.Play(challenge),
            BarrageQteCommand challenge => events.Play(challenge),
            GameOverCommand gameOver => events.Play(gameOver),
            _ => null,
        };
    }
}
