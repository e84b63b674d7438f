namespace Velmora.Scenario;

/// <summary>
/// Keeps the scene state that commands edit beside the one that is on stage, and lets the scenario modules bring the
/// stage in step.
/// </summary>
public sealed partial class SceneStateManager : SingletonComponent<SceneStateManager>
{
    private static readonly List<StateModule> RegisteredModules = [];
    private static SceneState current = new();
    private static SceneState applied = new();

    static SceneStateManager() => GameLoop.Resetting += () =>
    {
        RegisteredModules.Clear();
        current = new SceneState();
        applied = new SceneState();
        IsApplyRequested = false;
    };

    /// <summary>A scenario module as the state store sees it.</summary>
    public interface StateModule
    {
        /// <summary>Drops what the module itself remembers of the scene.</summary>
        void Init();

        /// <summary>False while something still moves or loads; no further command starts then.</summary>
        bool IsReady();

        /// <summary>Modules with a smaller order are applied first.</summary>
        int GetOrder();

        /// <summary>
        /// Changes the stage where <paramref name="target"/> differs from <paramref name="applied"/>, which then follows.
        /// </summary>
        void ApplyState(CommandEngine engine, SceneState target, SceneState applied);

        /// <summary>Reads the module's records from the text of a scene state.</summary>
        void StateFromJSON(string json, SceneState state);
    }

    /// <summary>A module's record in a scene state; a new one stands for an empty scene.</summary>
    public interface ModuleState
    {
        /// <summary>Names the record in the text of a scene state.</summary>
        string GetKey();
    }

    /// <summary>True from <see cref="RequestApply"/> until the state was applied.</summary>
    public static bool IsApplyRequested { get; private set; }

    internal static IReadOnlyList<StateModule> Modules => RegisteredModules;

    public static void RegisterModule(StateModule module)
    {
        if (RegisteredModules.InsertByOrder(module, static other => other.GetOrder()))
            module.Init();
    }

    public static void UnregisterModule(StateModule module) => RegisteredModules.Remove(module);

    /// <summary>Starts from an empty scene.</summary>
    public static void Init()
    {
        applied = new SceneState();
        ResetState();

        foreach (StateModule module in RegisteredModules)
            module.Init();
    }

    public static void ResetState() => current = new SceneState();

    /// <summary>The state that commands edit.</summary>
    public static SceneState GetState() => current;

    /// <summary>The state that is on stage.</summary>
    public static SceneState GetAppliedState() => applied;

    /// <summary>Puts a state on stage; nothing happens without a living engine.</summary>
    public static void ApplyState(CommandEngine? engine, SceneState state)
    {
        if (engine.Alive() is not { } host)
            return;

        foreach (StateModule module in RegisteredModules)
        {
            try
            {
                module.ApplyState(host, state, applied);
            }
            catch (Exception error)
            {
                // A sound that goes wrong must not keep the text from showing.
                Log.Exception(error);
            }
        }

        IsApplyRequested = false;
    }

    /// <summary>Puts the current state on stage and forgets what should happen once.</summary>
    public static void ApplyState(CommandEngine? engine)
    {
        ApplyState(engine, current);
        current.ResetImmediate();
    }

    /// <summary>Clears the stage and builds it again, so that changed names and texts show.</summary>
    public static void ReapplyState(CommandEngine? engine)
    {
        ApplyState(engine, new SceneState());
        ApplyState(engine, current);
    }

    /// <summary>Asks for the state to be applied before the next command.</summary>
    public static void RequestApply() => IsApplyRequested = true;

    /// <summary>Takes a request back whose command was only replayed.</summary>
    public static void DropApplyRequest() => IsApplyRequested = false;

    /// <summary>True while any module still moves or loads something.</summary>
    public static bool Busy()
    {
        foreach (StateModule module in RegisteredModules)
        {
            if (!module.IsReady())
                return true;
        }

        return false;
    }

    protected override void OnStart() => Init();
}
