// dotnet run -c Release --project bench/Velmora.Bench -- --filter '*'
// dotnet run -c Release --project bench/Velmora.Bench -- long-run
// dotnet run -c Release --project bench/Velmora.Bench -- window-run
// dotnet run -c Release --project bench/Velmora.Bench -- start-run
// dotnet run -c Release --project bench/Velmora.Bench -- return-run
// dotnet run -c Release --project bench/Velmora.Bench -- room-run
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.NoEmit;
using Velmora.Bench;

switch (args)
{
    case ["long-run"]:
        LongRun.Play();
        return;
    case ["window-run"]:
        WindowRun.Play();
        return;
    case ["start-run"]:
        WindowRun.Play(readsOn: false);
        return;
    case ["room-run"]:
        RoomRun.Play();
        return;
    case ["return-run"]:
        ReturnRun.Play();
        return;
    case ["return-run", var folder]:
        ReturnRun.Play(folder);
        return;
}

Job job = Job.ShortRun.WithToolchain(InProcessNoEmitToolchain.Instance);
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args, DefaultConfig.Instance.AddJob(job));
