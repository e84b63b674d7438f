using System.Collections;
using Velmora.Core.Util.Files;
using Velmora.Engine.Drawing;
using Velmora.Stage;

namespace Velmora.Scenario.Modules;

/// <summary>
/// Brings one side of the story to the player, such as its sound or its characters. Commands only write records into the scene
/// state; when that is applied, the module compares them with those on stage and changes what differs.
/// </summary>
public abstract partial class ModuleBase<T> : SingletonComponent<T>, CommandResponder, SceneStateManager.StateModule
    where T : ModuleBase<T>
{
    private (int Width, int Height) screen;

    public virtual int GetOrder() => 0;

    public abstract bool ApplyCommandToState(string name, IReadOnlyList<string> args, SceneState state, CommandEngine? engine);

    public virtual void ApplyState(CommandEngine engine, SceneState target, SceneState applied)
    {
    }

    public virtual void StateFromJSON(string json, SceneState state)
    {
    }

    public virtual bool IsReady() => true;

    public virtual void Force(bool isPlaying)
    {
    }

    public virtual void Init()
    {
    }

    /// <summary>Reads a module's two records.</summary>
    protected static void ReadStates<TPermanent, TImmediate>(string json, SceneState state)
        where TPermanent : class, SceneStateManager.ModuleState, new()
        where TImmediate : class, SceneStateManager.ModuleState, new()
    {
        state.Permanent.FromJson<TPermanent>(json);
        state.Immediate.FromJson<TImmediate>(json);
    }

    /// <summary>An independent copy of a record; none when its text cannot be read back.</summary>
    protected static U? Clone<U>(U? value)
        where U : class => value is null ? null : JsonHelper.FromJson<U>(JsonHelper.ToJson(value));

    /// <summary>Gives an object of the stage the variables that it should have and has not, and takes away those that it should not.</summary>
    protected static void SyncVars(string name, OrderedDictionary<string, string?> target, OrderedDictionary<string, string?> applied)
    {
        foreach ((string variable, string? value) in target)
        {
            if (applied.TryGetValue(variable, out string? old) && old == value)
                continue;

            CanvasManager.SetObjectVar(name, variable, value);
            applied[variable] = value;
        }

        foreach (string variable in applied.Keys.Where(variable => !target.ContainsKey(variable)).ToArray())
        {
            CanvasManager.SetObjectVar(name, variable, null);
            applied.Remove(variable);
        }
    }

    /// <summary>Calls an action every frame for some seconds, with the part of them that has passed: from 0 to exactly 1.</summary>
    protected static IEnumerator During(float seconds, Action<float> show)
    {
        for (float part = 0; part < 1; part += Clock.DeltaTime / seconds)
        {
            show(part);
            yield return null;
        }

        show(1);
    }

    /// <summary>The view has got another size, in pixels; at the start any.</summary>
    protected virtual void OnResize(int width, int height)
    {
    }

    /// <summary>Every frame, when <see cref="OnResize"/> has been told.</summary>
    protected virtual void OnUpdate()
    {
    }

    protected sealed override void OnFrame()
    {
        if (screen != (Screen.Width, Screen.Height))
        {
            screen = (Screen.Width, Screen.Height);
            OnResize(screen.Width, screen.Height);
        }

        OnUpdate();
    }

    protected override void OnStart()
    {
        CommandThreadV1.RegisterResponder(this);
        SceneStateManager.RegisterModule(this);
    }

    protected override void OnDestroyed()
    {
        CommandThreadV1.UnregisterResponder(this);
        SceneStateManager.UnregisterModule(this);
    }
}
