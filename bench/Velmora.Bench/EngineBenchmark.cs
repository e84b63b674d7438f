using BenchmarkDotNet.Attributes;

namespace Velmora.Bench;

/// <summary>Something to measure on the running engine.</summary>
[MemoryDiagnoser]
public abstract class EngineBenchmark
{
    private readonly ManualTime time = new();

    [GlobalSetup]
    public void Start()
    {
        GameLoop.Start(OpenBackend(), time);
        Clock.TargetFrameRate = int.MaxValue;
        SetUp();
        RunFrame();
    }

    [GlobalCleanup]
    public void Stop() => GameLoop.Backend.Dispose();

    protected virtual IBackend OpenBackend() => new HeadlessBackend();

    protected abstract void SetUp();

    protected void RunFrame()
    {
        time.Advance(TimeSpan.FromSeconds(1 / 60.0));
        GameLoop.RunFrame();
    }
}
