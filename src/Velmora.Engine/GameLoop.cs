using Velmora.Engine.Animation;
using Velmora.Engine.Drawing.Frames;
using Velmora.Engine.Objects;
using Velmora.Engine.Objects.Lifecycle;
using Velmora.Engine.Platform;
using Velmora.Engine.Platform.Notices;
using Velmora.Engine.Sound;
using Velmora.Engine.Tasks;
using Velmora.Engine.Tweens;
using Velmora.Engine.UI;
using Velmora.Engine.UI.Events;

namespace Velmora.Engine;

/// <summary>Runs the game frame by frame, over a window or without one.</summary>
public static class GameLoop
{
    /// <summary>Raised when everything static goes back to its first state; whoever holds such state clears it here.</summary>
    public static event Action? Resetting;

    /// <summary>The window, graphics and input that the loop runs on.</summary>
    public static IBackend Backend { get; private set; } = new HeadlessBackend();

    /// <summary>True once <see cref="Quit"/> was asked for or the window was closed.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>True while the window is hidden or minimised; game time and sound stand still meanwhile.</summary>
    public static bool IsPaused { get; private set; }

    /// <summary>
    /// Starts afresh on a backend: no scene, no task, no sound, the clock at zero. The player's folders, the log and what
    /// else belongs to the process stay as they were chosen before.
    /// </summary>
    public static void Start(IBackend newBackend, TimeProvider? time = null)
    {
        ResetGame();
        Backend = newBackend;
        Clock.Reset(time ?? TimeProvider.System);
        MainThread.Install();
        Mixer.Main.Connect(Backend.OpenSound(Mixer.Main));
    }

    /// <summary>
    /// Moves the game into a window. To open one takes long, and only the main thread may do it; another one runs the first frames
    /// meanwhile, so that there is something to show at once. Nobody sees them, so game time stands still.
    /// </summary>
    public static T MoveInto<T>(Func<T> openWindow)
        where T : IBackend
    {
        using var isOpen = new ManualResetEventSlim();
        Backend = new HeadlessBackend { IsPaused = true };
        Task frames = Task.Run(() => RunUnseen(isOpen));
        T window;
        try
        {
            window = openWindow();
        }
        finally
        {
            isOpen.Set();
            frames.GetAwaiter().GetResult();
        }

        Backend = window;
        Mixer.Main.Connect(window.OpenSound(Mixer.Main));
        return window;
    }

    /// <summary>Runs frames until the game quits, then tells every component and closes the backend.</summary>
    public static void Run()
    {
        while (!IsQuitting)
            RunFrame();

        ComponentLifecycle.TellQuit();
        Settings.Save();
        Mixer.Reset();
        Backend.Dispose();
    }

    /// <summary>One frame, in the one fixed order that the whole game relies on.</summary>
    public static void RunFrame()
    {
        Backend.BeginFrame();
        Clock.BeginFrame(isHeld: IsPaused);
        Input.BeginFrame(Backend);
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
        SceneRenderer.Draw(Backend);
        FrameTasks.RunEndOfFrame();

        Backend.EndFrame();
    }

    /// <summary>Ends the game after this frame.</summary>
    public static void Quit() => IsQuitting = true;

    /// <summary>Sets everything static back, so that the next game or test finds a process as new.</summary>
    public static void Reset()
    {
        ResetGame();
        Backend = new HeadlessBackend();
        Log.Reset();
        Settings.Reset();
        SecretStore.Reset();
        AppPaths.Reset();
        Browser.Reset();
        Clipboard.Reset();
        DesktopNotices.Reset();
        Build.Reset();
        SystemLanguage.Reset();
    }

    private static void RunUnseen(ManualResetEventSlim isOpen)
    {
        MainThread.Install();
        do
            RunFrame();
        while (!isOpen.Wait(TimeSpan.FromSeconds(1.0 / Clock.TargetFrameRate)));
    }

    private static void ResetGame()
    {
        IsQuitting = false;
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
        if (Backend.IsCloseRequested)
            Quit();

        if (Backend.IsPaused == IsPaused)
            return;

        IsPaused = Backend.IsPaused;
        Mixer.Main.IsPaused = IsPaused;
        ComponentLifecycle.TellPause(IsPaused);
    }
}
