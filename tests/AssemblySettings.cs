// The engine's loop, clock and scenes are one per process, so tests take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
