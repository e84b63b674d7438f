// dotnet run -c Release --project bench/Velmora.Bench -- --filter '*'
// dotnet run -c Release --project bench/Velmora.Bench -- long-run
// dotnet run -c Release --project bench/Velmora.Bench -- window-run
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.NoEmit;
using Velmora.Bench;

if (args is ["long-run"])
{
    LongRun.Play();
    return;
}

if (args is ["window-run"])
{
    WindowRun.Play();
    return;
}

Job job = Job.ShortRun.WithToolchain(InProcessNoEmitToolchain.Instance);
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, DefaultConfig.Instance.AddJob(job));
