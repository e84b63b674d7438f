using System.Collections;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.Services;
using Velmora.UI.Game;

namespace Velmora.Scenario;

/// <summary>Runs one script: its commands, the command that it stands at, and auto play.</summary>
public abstract class CommandThread : Component
{
    /// <summary>Seconds that fast forward stays at each wait.</summary>
    private const float AUTO_DEBUG_INTERVAL = 0.02f;

    private float autoInterval;
    private float autoTextPerCharInterval;
    private float autoMinTextInterval;

    public enum AutoMode
    {
        AUTO_DISABLED = 0,

        /// <summary>Fast forward.</summary>
        AUTO_DEBUG = 1,

        /// <summary>Goes on when a text has had its time to be read.</summary>
        AUTO_NORMAL = 2,
    }

    public enum COMMAND_STATUS
    {
        /// <summary>The commands before the start only build the scene.</summary>
        INITIALIZING = 0,

        /// <summary>The scene is built and waits to be shown.</summary>
        READY_TO_PLAY = 1,

        PLAYING = 2,

        /// <summary>The player's turn.</summary>
        WAITING = 3,

        /// <summary>The script is over.</summary>
        END = 4,

        /// <summary>Told to stop; it does within a frame.</summary>
        TERMINATING = 5,

        /// <summary>Stopped before its end.</summary>
        TERMINATED = 6,
    }

    public IReadOnlyList<ScenarioCommand> Commands { get; protected set; } = [];

    /// <summary>The command that the script stands at, counted from 1.</summary>
    public int CommandId { get; set; } = 1;

    public CommandEngine? Engine { get; private set; }

    public AutoMode AutoPlayMode { get; private set; }

    /// <summary>The next tap only ends the pause.</summary>
    public bool IsPaused { get; set; }

    public COMMAND_STATUS STATUS { get; set; }

    public bool IsEnd => STATUS == COMMAND_STATUS.END;

    public bool IsTerminated => STATUS == COMMAND_STATUS.TERMINATED;

    public bool IsReadyToPlay => STATUS == COMMAND_STATUS.READY_TO_PLAY;

    /// <summary>The partner does not read the present command: it belongs to one character, or to an option that only one has taken.</summary>
    public abstract bool IsReadAlone { get; }

    /// <summary>The conditions around the present command that ask for a character, by the id of their last command.</summary>
    public IEnumerable<int> IsProccessingCharacterBranchList => Commands.Take(CommandId).OfType<ConditionStartCommand>()
        .Where(start => start.AsksForCharacter && start.ConditionEnd.Id > CommandId)
        .Select(start => start.ConditionEnd.Id);

    /// <summary>Auto play stands still without being switched off.</summary>
    public bool PausedAutoMode { get; private set; }

    /// <summary>The command of an id, or none outside the script.</summary>
    public static ScenarioCommand? GetCommand(int id, IReadOnlyList<ScenarioCommand> commands) =>
        id > 0 && id <= commands.Count ? commands[id - 1] : null;

    /// <param name="engine">The host that commands are given.</param>
    /// <param name="text">The whole script.</param>
    /// <param name="commandId">The command to stand at.</param>
    /// <param name="file">Names the script in messages.</param>
    public virtual void Init(CommandEngine engine, string text, int commandId, string file = "script")
    {
        Engine = engine;
        CommandId = commandId;
        AutoPlayMode = AutoMode.AUTO_DISABLED;
        STATUS = COMMAND_STATUS.INITIALIZING;
        IsPaused = false;
        SetPausedAutoMode(false);
    }

    /// <summary>Makes the script go on at another command.</summary>
    public abstract void Jump(int commandId);

    /// <summary>The player's tap.</summary>
    public abstract void Next();

    /// <summary>Builds the scene up to a command and stands ready there.</summary>
    public abstract void Load(int commandId);

    /// <summary>Shows the scene and lets the script go on.</summary>
    public abstract void Run();

    public abstract void Pause();

    public abstract void Resume();

    /// <summary>Stops the script. Whoever waits for it accepts <see cref="IsTerminated"/> and <see cref="IsEnd"/>.</summary>
    public abstract void Terminate();

    /// <summary>Reads on at full speed, also when play was paused.</summary>
    public void StartAutoDebug()
    {
        AutoPlayMode = AutoMode.AUTO_DEBUG;
        ResumeAuto();
    }

    /// <summary>Goes on by itself after a time that grows with the text, also when play was paused.</summary>
    public void StartAuto(float textPerCharInterval, float minTextInterval)
    {
        AutoPlayMode = AutoMode.AUTO_NORMAL;
        autoInterval = 0;
        autoTextPerCharInterval = textPerCharInterval;
        autoMinTextInterval = minTextInterval;
        ResumeAuto();
    }

    /// <summary>Ends auto play.</summary>
    public void StopAuto() => AutoPlayMode = AutoMode.AUTO_DISABLED;

    public void PauseAuto() => SetPausedAutoMode(true);

    public void ResumeAuto() => SetPausedAutoMode(false);

    /// <summary>Saves the game and waits for the player.</summary>
    public IEnumerator WaitInput()
    {
        STATUS = COMMAND_STATUS.WAITING;
        GameManager.FindInstance()?.SaveGame(shouldUpdateSyncPoint: false);

        while (STATUS is COMMAND_STATUS.WAITING or COMMAND_STATUS.TERMINATING)
            yield return null;
    }

    protected override void OnFrame()
    {
        if (PausedAutoMode || AutoPlayMode == AutoMode.AUTO_DISABLED || STATUS != COMMAND_STATUS.WAITING)
            return;

        // No line may go by behind a message, the menu or what was opened from there.
        if (GameUIManager.FindInstance() is { IsMenuEnd: false })
            return;

        if (autoInterval >= AutoWait())
        {
            autoInterval = 0;
            Next();
        }

        autoInterval += Clock.DeltaTime;
    }

    private float AutoWait()
    {
        if (AutoPlayMode == AutoMode.AUTO_DEBUG)
            return AUTO_DEBUG_INTERVAL;

        // A letter of Japanese, Chinese or Korean says as much as two others.
        int length = GetCommand(CommandId, Commands) is TextCommand text ? text.Text.Sum(letter => letter < '\u3000' ? 1 : 2) : 0;
        return MathF.Max(autoTextPerCharInterval * length, autoMinTextInterval);
    }

    private void SetPausedAutoMode(bool isPaused) => PausedAutoMode = ServerLogContext.PausedAutoMode = isPaused;
}
