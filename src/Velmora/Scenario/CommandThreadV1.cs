using Velmora.Data.Resources;
using Velmora.Engine.Tasks;
using Velmora.Scenario.Parsing;
using Velmora.Scenario.Running;
using Velmora.Stage;
using Velmora.UI.Game;

namespace Velmora.Scenario;

/// <summary>Runs an event script.</summary>
public sealed class CommandThreadV1 : CommandThread
{
    private static readonly List<CommandResponder> RegisteredResponders = [];

    private CommandRunner? runner;
    private FrameTask? run;
    private bool hasStarted;
    private bool isRunWanted;

    static CommandThreadV1() => GameLoop.Resetting += RegisteredResponders.Clear;

    internal static IReadOnlyList<CommandResponder> Responders => RegisteredResponders;

    public override bool IsReadAlone => runner is { IsReadAlone: true };

    public static void RegisterResponder(CommandResponder responder) =>
        RegisteredResponders.InsertByOrder(responder, static other => other.GetOrder());

    public static void UnregisterResponder(CommandResponder responder) => RegisteredResponders.Remove(responder);

    /// <inheritdoc/>
    /// <exception cref="ScriptException">The script cannot be read.</exception>
    public override void Init(CommandEngine engine, string text, int commandId, string file = "script")
    {
        base.Init(engine, text, commandId, file);
        isRunWanted = false;
        Commands = ScriptParserV1.Parse(text, file, ResourceProvider.LoadTranslation());
    }

    public override void Jump(int commandId) => CommandId = commandId;

    public override void Next()
    {
        if (IsPaused)
            Resume();
        else if (GameUIManager.FindInstance()?.GameText is { TypeWriting: true } text)
            text.CompleteTypeAnimation();
        else if (STATUS == COMMAND_STATUS.WAITING)
            STATUS = COMMAND_STATUS.PLAYING;
        else
            CanvasManager.FinishAnimations();
    }

    public override void Load(int commandId) => StartRunner(commandId, stopsBehindStart: false);

    /// <summary>Like <see cref="Load"/>, but the script stops behind the command.</summary>
    public void LoadAndStop(int commandId) => StartRunner(commandId, stopsBehindStart: true);

    public override void Run()
    {
        if (STATUS == COMMAND_STATUS.READY_TO_PLAY)
            STATUS = COMMAND_STATUS.PLAYING;
        else
            isRunWanted = STATUS == COMMAND_STATUS.INITIALIZING;
    }

    public override void Pause() => SetPaused(true);

    public override void Resume()
    {
        if (IsPaused)
            SetPaused(false);
    }

    public override void Terminate()
    {
        if (STATUS is COMMAND_STATUS.END or COMMAND_STATUS.TERMINATED)
            return;

        STATUS = hasStarted ? COMMAND_STATUS.TERMINATING : COMMAND_STATUS.TERMINATED;
    }

    /// <summary>Ends what the responders still move.</summary>
    public void Force()
    {
        foreach (CommandResponder responder in RegisteredResponders)
            responder.Force(STATUS == COMMAND_STATUS.PLAYING);
    }

    /// <summary>The scene is built: it shows at once when that was asked for meanwhile, else when it is.</summary>
    internal void BecomeReady()
    {
        if (STATUS == COMMAND_STATUS.INITIALIZING)
            STATUS = isRunWanted ? COMMAND_STATUS.PLAYING : COMMAND_STATUS.READY_TO_PLAY;
    }

    protected override void OnFrame()
    {
        // Whatever the script waits for, it ends here, and the rest of its command does not happen.
        if (STATUS == COMMAND_STATUS.TERMINATING)
        {
            run?.Stop();
            STATUS = COMMAND_STATUS.TERMINATED;
        }

        base.OnFrame();
    }

    private void StartRunner(int commandId, bool stopsBehindStart)
    {
        run?.Stop();
        CommandId = 1;
        SceneStateManager.ResetState();
        Force();
        hasStarted = true;
        runner = new CommandRunner(this, commandId, stopsBehindStart);
        run = StartTask(runner.Run());
    }

    private void SetPaused(bool isPaused)
    {
        if (GameUIManager.FindInstance() is { } ui)
            ui.Paused = isPaused;

        IsPaused = isPaused;
    }
}
