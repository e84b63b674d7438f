using System.Collections.Concurrent;

namespace Velmora.Engine.Tasks;

/// <summary>Lets the rest of an <c>async</c> method run on the thread of the game, once a frame.</summary>
public sealed class MainThread : SynchronizationContext
{
    private static readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> Calls = [];

    private MainThread()
    {
    }

    /// <summary>Runs a call on the thread of the game, in this frame or the next one.</summary>
    public static void Post(Action call) => Calls.Enqueue((static state => ((Action)state!)(), call));

    public override void Post(SendOrPostCallback d, object? state) => Calls.Enqueue((d, state));

    public override SynchronizationContext CreateCopy() => this;

    internal static void Install() => SetSynchronizationContext(new MainThread());

    internal static void RunContinuations()
    {
        for (int count = Calls.Count; count > 0 && Calls.TryDequeue(out var entry); count--)
            Safely.Call(entry, static entry => entry.Call(entry.State));
    }

    internal static void Reset()
    {
        Calls.Clear();
        if (Current is MainThread)
            SetSynchronizationContext(null);
    }
}
