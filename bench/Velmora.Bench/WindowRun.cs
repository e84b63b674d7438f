using Velmora.Core.Constants;
using Velmora.Scenario;
using Velmora.Tests.Stories;
using Velmora.UI.Framework.Managers;

namespace Velmora.Bench;

/// <summary>
/// Starts the game in a window of its own, in a process as new as a player's, reads a part of the sample story, and tells how
/// long it took to the first picture and the first line, what the frames cost, what they cost while nothing moves, and how much
/// memory all of it holds.
/// </summary>
internal sealed class WindowRun
{
    private const int LinesToRead = 40;
    private const int ManyLines = 100;

    private readonly PlayedGame game = new(() =>
    {
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
    });

    /// <param name="readsOn">False ends the run with the first line.</param>
    public static void Play(bool readsOn = true)
    {
        string folder = Directory.CreateTempSubdirectory("velmora-bench-").FullName;
        AppPaths.Use("Velmora", folder);
        var run = new WindowRun();
        StoryReader reader = run.Start();
        if (readsOn)
            run.ReadOn(reader);

        GameLoop.Backend.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private StoryReader Start()
    {
        var reader = new StoryReader(game.Tap, game.RunFrame);

        while (UIManager.FindInstance()?.MainCanvas is not { Alpha: > 0 })
            game.RunFrame();

        PlayedGame.Tell("First picture after", PlayedGame.Age, "ms");

        reader.Press("Begin");
        game.TellFirstLine();
        return reader;
    }

    private void ReadOn(StoryReader reader)
    {
        game.Frames.Clear();
        double before = PlayedGame.ProcessorTime;
        reader.ReadUntil(() => reader.Read.Count >= LinesToRead);
        PlayedGame.Tell("Processor time a frame while it is read", (PlayedGame.ProcessorTime - before) / game.Frames.Count, "ms");
        PlayedGame.Tell("Longest frame", game.Frames.Max(), "ms");
        PlayedGame.Tell("Frames of more than 50 ms", game.Frames.Count(frame => frame > 50), $"of {game.Frames.Count}");

        while (GameManager.Instance.ActiveThread.Alive() is { STATUS: not CommandThread.COMMAND_STATUS.WAITING })
            game.RunFrame();

        PlayedGame.Tell("Processor time of a second without a tap", MeasureSecond(), "ms");
        Clock.TimeScale = 0;
        PlayedGame.Tell("Processor time of a second in which nothing moves", MeasureSecond(), "ms");

        PlayedGame.Tell("Memory", PlayedGame.Memory.Now, "MB");

        Clock.TimeScale = 1;
        reader.ReadUntil(() => reader.Read.Count >= ManyLines);
        (double now, double most) = PlayedGame.Memory;
        PlayedGame.Tell("Memory after a hundred lines", now, "MB");
        PlayedGame.Tell("Most memory", most, "MB");
    }

    private double MeasureSecond()
    {
        Wait(1);
        double before = PlayedGame.ProcessorTime;
        Wait(2);
        return (PlayedGame.ProcessorTime - before) / 2;
    }

    private void Wait(double seconds)
    {
        for (double end = PlayedGame.Age + (seconds * 1000); PlayedGame.Age < end;)
            game.RunFrame();
    }
}
