using System.Diagnostics;
using System.Numerics;
using Velmora.UI.Game;

namespace Velmora.Bench;

/// <summary>The game in a window of its own, with a finger that the run moves, and what it costs.</summary>
internal sealed class PlayedGame
{
    private static readonly Process Self = Process.GetCurrentProcess();

    private readonly PlayedWindow window;
    private double lastEnd;

    /// <param name="begin">Loads what the game begins with.</param>
    public PlayedGame(Action begin)
    {
        GameLoop.Start(new HeadlessBackend());
        begin();
        window = GameLoop.MoveInto(() => new PlayedWindow());
    }

    /// <summary>The milliseconds that each frame took.</summary>
    public List<double> Frames { get; } = [];

    /// <summary>Milliseconds since the start of the process.</summary>
    public static double Age => (DateTime.Now - Self.StartTime).TotalMilliseconds;

    /// <summary>Milliseconds that the processor has worked for the game.</summary>
    public static double ProcessorTime
    {
        get
        {
            Self.Refresh();
            return Self.TotalProcessorTime.TotalMilliseconds;
        }
    }

    /// <summary>What the game holds now, and the most that it has held, in millions of bytes.</summary>
    public static (double Now, double Most) Memory
    {
        get
        {
            Self.Refresh();
            return (Self.WorkingSet64 / 1e6, Self.PeakWorkingSet64 / 1e6);
        }
    }

    public static void Tell(string what, double value, string unit) => Console.WriteLine($"{what,-52}{value,9:0.0} {unit}");

    public void RunFrame()
    {
        GameLoop.RunFrame();
        double end = Age;
        Frames.Add(end - lastEnd);
        lastEnd = end;
    }

    public void Tap(Vector2 point)
    {
        window.Finger = point;
        window.IsDown = true;
        RunFrame();
        window.IsDown = false;
        RunFrame();
    }

    /// <summary>Waits for the first line of the story, and tells how long it took from the start of the process.</summary>
    public void TellFirstLine()
    {
        while (GameUIManager.FindInstance()?.GameText?.GetContext() is not { Length: > 0 })
            RunFrame();

        RunFrame();
        Tell("First line after", Age, "ms");
        Tell("Processor time until then", ProcessorTime, "ms");
    }
}
