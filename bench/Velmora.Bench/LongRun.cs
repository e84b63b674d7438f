using System.Numerics;
using Velmora.Core.Constants;
using Velmora.Tests.Stories;

namespace Velmora.Bench;

/// <summary>
/// Lets the sample story go on by itself for an hour of its own time, and tells what memory the game holds whenever it is back
/// at the title page. It must stay the same.
/// </summary>
internal sealed class LongRun
{
    private const int Seconds = 60 * 60;

    private readonly ManualTime time = new();
    private readonly HeadlessBackend backend = new();
    private readonly StoryReader reader;

    private LongRun() => reader = new StoryReader(Tap, RunFrame);

    public static void Play() => new LongRun().Run();

    private void Run()
    {
        GameLoop.Start(backend, time);
        GlobalSceneManager.StartScene = SceneNames.Title;
        Scenes.Load(SceneNames.Global);
        while (Clock.Time < Seconds)
        {
            if (GameManager.FindInstance() is not { IsInGame: true })
            {
                reader.Press("Begin");
                Console.Error.WriteLine($"After {Clock.Time / 60:0} minutes: {GC.GetTotalMemory(forceFullCollection: true) / 1e6:0.0} MB");
            }

            GameManager.Instance.ResumePlay();
            reader.Act();
            RunFrame();
        }
    }

    private void RunFrame()
    {
        time.Advance(TimeSpan.FromSeconds(1 / 60.0));
        GameLoop.RunFrame();
    }

    private void Tap(Vector2 point)
    {
        backend.Next.Pointer = point;
        backend.Next.Buttons[0] = true;
        RunFrame();
        backend.Next.Buttons[0] = false;
        RunFrame();
    }
}
