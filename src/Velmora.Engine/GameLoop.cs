using Velmora.Engine.Animation;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;
using Velmora.Engine.Objects.Lifecycle;
using Velmora.Engine.Platform;
using Velmora.Engine.Sound;
using Velmora.Engine.Tasks;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine;

/// <summary>Runs the game frame by frame, over a window or without one.</summary>
public static class GameLoop
{
    private static IBackend backend = new HeadlessBackend();
    private static bool isQuitting;

    /// <summary>Raised when everything static goes back to its first state; whoever holds such state clears it here.</summary>
    public static event Action? Resetting;

    /// <summary>The window, graphics and input that the loop runs on.</summary>
    public static IBackend Backend => backend;

    /// <summary>True once <see cref="Quit"/> was asked for or the window was closed.</summary>
    public static bool IsQuitting => isQuitting;

    /// <summary>True while the window is hidden or minimised; game time and sound stand still meanwhile.</summary>
    public static bool IsPaused { get; private set; }

    /// <summary>
    /// Starts afresh on a backend: no scene, no task, no sound, the clock at zero. The player's folders, the log and what
    /// else belongs to the process stay as they were chosen before.
    /// </summary>
    public static void Start(IBackend newBackend, TimeProvider? time = null)
    {
        ResetGame();
        backend = newBackend;
        Clock.Reset(time ?? TimeProvider.System);
        MainThread.Install();
        Mixer.Main.Connect(backend.OpenSound(Mixer.Main));
    }

    /// <summary>Runs frames until the game quits, then tells every component and closes the backend.</summary>
    public static void Run()
    {
        while (!isQuitting)
            RunFrame();

        ComponentLifecycle.TellQuit();
        Settings.Save();
        Mixer.Reset();
        backend.Dispose();
    }

    /// <summary>One frame, in the one fixed order that the whole game relies on.</summary>
    public static void RunFrame()
    {
        backend.BeginFrame();
        Clock.BeginFrame(isHeld: IsPaused);
        Input.BeginFrame(backend);
        Log.Pump();
        FollowWindow();
        Canvas.FitAll();

        ComponentLifecycle.StartWoken();
        EventSystem.Dispatch();
        ComponentLifecycle.RunFrame();
        MainThread.RunContinuations();
        FrameTasks.RunDue();
        DeferredCalls.Run();
        Tween.StepAll();
        Animator.StepAll();
        ComponentLifecycle.RunLateFrame();
        ComponentLifecycle.StartWoken();
        ComponentLifecycle.RemoveDestroyed();
        Canvas.FitAll();
        Mixer.Main.RunFrame(Clock.RealDeltaTime);
        SceneRenderer.Draw(backend);
        FrameTasks.RunEndOfFrame();

        backend.EndFrame();
    }

    /// <summary>Ends the game after this frame.</summary>
    public static void Quit() => isQuitting = true;

    /// <summary>Sets everything static back, so that the next game or test finds a process as new.</summary>
    public static void Reset()
    {
        ResetGame();
        backend = new HeadlessBackend();
        Log.Reset();
        Settings.Reset();
        SecretStore.Reset();
        AppPaths.Reset();
        Browser.Reset();
        Clipboard.Reset();
        Build.Reset();
        SystemLanguage.Reset();
    }

    private static void ResetGame()
    {
        isQuitting = false;
        IsPaused = false;
        Scenes.Reset();
        ComponentLifecycle.Reset();
        FrameTasks.Reset();
        DeferredCalls.Reset();
        MainThread.Reset();
        Mixer.Reset();
        Resetting?.Invoke();
        Clock.Reset(TimeProvider.System);
        Input.Reset();
    }

    private static void FollowWindow()
    {
        if (backend.IsCloseRequested)
            Quit();

        if (backend.IsPaused == IsPaused)
            return;

        IsPaused = backend.IsPaused;
        Mixer.Main.IsPaused = IsPaused;
        ComponentLifecycle.TellPause(IsPaused);
    }
}
