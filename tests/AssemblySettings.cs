// The engine's loop, clock and scenes are one per process, so tests take turns. Those that only start other processes need not wait,
// and are a collection of their own.
[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly, MaxParallelThreads = -1)]
