using System.Collections;
using Velmora.Engine.Objects.Lifecycle;
using Velmora.Engine.Tasks;
using Velmora.Engine.Templates.Plans;

namespace Velmora.Engine.Objects;

/// <summary>
/// A part of a scene object that does something. It wakes inside the call that creates or first activates it,
/// starts before its first frame, and is told when it is switched on and off.
/// </summary>
public abstract class Component : EngineObject
{
    private bool enabled = true;
    private SceneObject? sceneObject;

    /// <summary>The object that carries the component.</summary>
    public SceneObject SceneObject =>
        sceneObject ?? throw new InvalidOperationException($"{GetType().Name} was not added to an object yet.");

    public Transform Transform => SceneObject.Transform;

    /// <summary>The rectangle of an object that is part of an interface.</summary>
    public LayoutTransform Layout => Transform as LayoutTransform
        ?? throw new InvalidOperationException($"{this} needs an object that is part of an interface.");

    /// <summary>The name of the object that carries the component.</summary>
    public string Name => sceneObject?.Name ?? "";

    /// <summary>The component's own switch; it acts only while its object is active too.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;

            enabled = value;
            Refresh();
        }
    }

    /// <summary>True while the component is switched on and its object is active.</summary>
    public bool IsActiveAndEnabled => enabled && !IsDestroyed && sceneObject is { IsActiveInTree: true };

    /// <summary>Between <see cref="OnEnabled"/> and <see cref="OnDisabled"/>.</summary>
    internal bool IsOn { get; private set; }

    /// <summary>True while tasks may run on this component; they end with it.</summary>
    internal bool HasTasks { get; set; }

    /// <summary>What the component's template set on it; copies take that over.</summary>
    internal ComponentPlan? Plan { get; set; }

    internal bool HasWoken { get; private set; }

    internal bool HasStarted { get; private set; }

    /// <summary>Removes the component from its object, now or after some seconds of game time.</summary>
    public void Destroy(float delay = 0) => Destruction.Ask(this, delay);

    /// <summary>Runs a sequence over frames; its first step runs inside this call. It ends with the component.</summary>
    public FrameTask StartTask(IEnumerator steps) => FrameTasks.Start(this, steps);

    public void StopAllTasks() => FrameTasks.StopAll(this);

    /// <summary>Calls a method of this component by its name, without arguments, later in this frame.</summary>
    public void CallLater(string method) => DeferredCalls.Ask(this, method);

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Once, inside the call that creates the component on an active object or first activates it.</summary>
    protected virtual void OnWake()
    {
    }

    /// <summary>Whenever the component begins to act.</summary>
    protected virtual void OnEnabled()
    {
    }

    /// <summary>Once, before the first frame, when everything that came with the component has woken.</summary>
    protected virtual void OnStart()
    {
    }

    /// <summary>Every frame, in the order in which components were created.</summary>
    protected virtual void OnFrame()
    {
    }

    /// <summary>Every frame, after all tasks, tweens and animations moved.</summary>
    protected virtual void OnLateFrame()
    {
    }

    /// <summary>Whenever the component ceases to act, also before it is destroyed.</summary>
    protected virtual void OnDisabled()
    {
    }

    /// <summary>Once, when the component leaves.</summary>
    protected virtual void OnDestroyed()
    {
    }

    /// <summary>When the window is hidden (true) and shown again (false).</summary>
    protected virtual void OnAppPause(bool isPaused)
    {
    }

    /// <summary>When the game ends.</summary>
    protected virtual void OnAppQuit()
    {
    }

    internal void JoinObject(SceneObject owner)
    {
        if (sceneObject is not null)
            throw new InvalidOperationException($"{this} already belongs to an object.");

        sceneObject = owner;
    }

    internal void Wake()
    {
        if (HasWoken || IsDestroyed)
            return;

        HasWoken = true;
        Safely.Call(this, static component => component.OnWake());
        Refresh();
    }

    /// <summary>Brings <see cref="IsOn"/> in step with the switches and tells the component of a change.</summary>
    internal void Refresh()
    {
        bool shouldBeOn = HasWoken && IsActiveAndEnabled;
        if (shouldBeOn == IsOn)
            return;

        IsOn = shouldBeOn;
        if (IsOn)
        {
            ComponentLifecycle.Add(this);
            Safely.Call(this, static component => component.OnEnabled());
        }
        else
        {
            ComponentLifecycle.Remove(this);
            Safely.Call(this, static component => component.OnDisabled());
        }
    }

    internal void Begin()
    {
        HasStarted = true;
        Safely.Call(this, static component => component.OnStart());
    }

    internal void RunFrame() => Safely.Call(this, static component => component.OnFrame());

    internal void RunLateFrame() => Safely.Call(this, static component => component.OnLateFrame());

    internal void TellPause(bool isPaused) => Safely.Call(() => OnAppPause(isPaused));

    internal void TellQuit() => Safely.Call(OnAppQuit);

    /// <summary>The last calls of a component that was destroyed.</summary>
    internal void End()
    {
        Refresh();
        if (HasWoken)
            Safely.Call(OnDestroyed);

        sceneObject?.Remove(this);
    }
}
