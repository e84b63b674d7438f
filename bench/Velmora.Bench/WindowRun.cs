using System.Diagnostics;
using System.Numerics;
using Velmora.Core.Constants;
using Velmora.Engine.Backends.Desktop;
using Velmora.Scenario;
using Velmora.Tests.Stories;
using Velmora.UI.Game;

namespace Velmora.Bench;

/// <summary>
/// Starts the game in a window of its own, in a process as new as a player's, reads a part of the sample story, and tells how
/// long it took to the first picture and the first line, what the frames cost, what they cost while nothing moves, and how much
/// memory all of it holds.
/// </summary>
internal sealed class WindowRun
{
    private const int LinesToRead = 40;

    private static readonly Process Self = Process.GetCurrentProcess();

    private readonly PlayedWindow window = new();
    private readonly List<double> frames = [];
    private double lastEnd;

    private static double Age => (DateTime.Now - Self.StartTime).TotalMilliseconds;

    private static double ProcessorTime
    {
        get
        {
            Self.Refresh();
            return Self.TotalProcessorTime.TotalMilliseconds;
        }
    }

    public static void Play() => new WindowRun().Run();

    private static void Tell(string what, double value, string unit) => Console.WriteLine($"{what,-52}{value,9:0.0} {unit}");

    private void Run()
    {
        string folder = Directory.CreateTempSubdirectory("velmora-bench-").FullName;
        AppPaths.Use("Velmora", folder);
        GameLoop.Start(window);
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        var reader = new StoryReader(Tap, RunFrame);

        while (Scenes.FindObject("TitlePage") is null)
            RunFrame();

        RunFrame();
        Tell("First picture after", Age, "ms");

        reader.Press("Begin");
        while (GameUIManager.FindInstance()?.GameText?.GetContext() is not { Length: > 0 })
            RunFrame();

        RunFrame();
        Tell("First line after", Age, "ms");
        Tell("Processor time until then", ProcessorTime, "ms");

        frames.Clear();
        double before = ProcessorTime;
        reader.ReadUntil(() => reader.Read.Count >= LinesToRead);
        Tell("Processor time a frame while it is read", (ProcessorTime - before) / frames.Count, "ms");
        Tell("Longest frame", frames.Max(), "ms");
        Tell("Frames of more than 50 ms", frames.Count(frame => frame > 50), $"of {frames.Count}");

        while (GameManager.Instance.ActiveThread.Alive() is { STATUS: not CommandThread.COMMAND_STATUS.WAITING })
            RunFrame();

        Tell("Processor time of a second without a tap", MeasureSecond(), "ms");
        Clock.TimeScale = 0;
        Tell("Processor time of a second in which nothing moves", MeasureSecond(), "ms");

        Self.Refresh();
        Tell("Memory", Self.WorkingSet64 / 1e6, "MB");
        Tell("Most memory", Self.PeakWorkingSet64 / 1e6, "MB");
        GameLoop.Backend.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private double MeasureSecond()
    {
        Wait(1);
        double before = ProcessorTime;
        Wait(2);
        return (ProcessorTime - before) / 2;
    }

    private void Wait(double seconds)
    {
        for (double end = Age + (seconds * 1000); Age < end;)
            RunFrame();
    }

    private void RunFrame()
    {
        GameLoop.RunFrame();
        double end = Age;
        frames.Add(end - lastEnd);
        lastEnd = end;
    }

    private void Tap(Vector2 point)
    {
        window.Finger = point;
        window.IsDown = true;
        RunFrame();
        window.IsDown = false;
        RunFrame();
    }

    /// <summary>The window as a player sees it, but with a pointer that the run moves.</summary>
    private sealed class PlayedWindow : IBackend
    {
        private readonly DesktopBackend window = new("Velmora");

        public Vector2 Finger { get; set; }

        public bool IsDown { get; set; }

        public (int Width, int Height) WindowSize => window.WindowSize;

        public bool IsCloseRequested => window.IsCloseRequested;

        public bool IsPaused => window.IsPaused;

        public Engine.Sound.IAudioOutput OpenSound(Engine.Sound.Mixer mixer) => new Engine.Sound.SilentOutput(mixer);

        public void BeginFrame() => window.BeginFrame();

        public void ReadInput(InputFrame frame)
        {
            frame.Pointer = Finger;
            frame.Buttons[0] = IsDown;
        }

        public void Draw(Engine.Drawing.Frames.DrawList list) => window.Draw(list);

        public void EndFrame() => window.EndFrame();

        public void Dispose() => window.Dispose();
    }
}
