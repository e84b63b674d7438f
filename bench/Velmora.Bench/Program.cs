using BenchmarkDotNet.Running;

// dotnet run -c Release --project bench/Velmora.Bench -- --filter '*Script*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
