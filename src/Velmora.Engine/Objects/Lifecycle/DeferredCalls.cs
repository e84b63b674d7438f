/*
 * Queues method names with their targets and looks each method up only when Run reaches it, so a
 * wrong name is logged then and not at Ask.
 */
using System.Reflection;
using Velmora.Engine.Platform;

namespace Velmora.Engine.Objects.Lifecycle;

/// <summary>Calls of a component's method by name that were asked for earlier in the same frame.</summary>
internal static class DeferredCalls
{
    private static readonly Queue<(Component Target, string Method)> Calls = [];

    public static void Ask(Component target, string method) => Calls.Enqueue((target, method));

    public static void Run()
    {
        // The count is taken once: if the first of 3 calls asks for another, 3 run and the new one
        // waits for the next Run.
        for (int count = Calls.Count; count > 0; count--)
        {
            (Component target, string method) = Calls.Dequeue();
            if (!target.IsDestroyed)
                Call(target, method);
        }
    }

    public static void Reset() => Calls.Clear();

    private static void Call(Component target, string method)
    {
        if (MethodFinder.Find(target.GetType(), method) is { } found)
            Safely.Call(() => found.Invoke(target, BindingFlags.DoNotWrapExceptions, null, null, null));
        else
            Log.Error($"{target} has no method '{method}' without arguments.");
    }
}
