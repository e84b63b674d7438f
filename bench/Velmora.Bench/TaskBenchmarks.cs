/*
 * Measures a frame while 10,000 tasks run on one component. SetUp starts them all beforehand, and
 * each yields null without ever ending, so their number stays the same from frame to frame.
 */
using System.Collections;
using BenchmarkDotNet.Attributes;

namespace Velmora.Bench;

public class TaskBenchmarks : EngineBenchmark
{
    [Benchmark(Description = "A frame with 10,000 running tasks")]
    public void Frame() => RunFrame();

    protected override void SetUp()
    {
        Host host = new SceneObject("host").AddComponent<Host>();
        for (int i = 0; i < 10_000; i++)
            host.StartTask(Wait());
    }

    private static IEnumerator Wait()
    {
        while (true)
            yield return null;
    }

    private sealed class Host : Component;
}
