using BenchmarkDotNet.Attributes;
using Velmora.Engine;

namespace Velmora.Bench;

/// <summary>Something to measure on the running engine, without a window.</summary>
[MemoryDiagnoser]
public abstract class EngineBenchmark
{
    private readonly ManualTime time = new();

    [GlobalSetup]
    public void Start()
    {
        GameLoop.Start(new HeadlessBackend(), time);
        SetUp();
        RunFrame();
    }

    protected abstract void SetUp();

    protected void RunFrame()
    {
        time.Advance(TimeSpan.FromSeconds(1 / 60.0));
        GameLoop.RunFrame();
    }
}
