using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Events;

/// <summary>
/// Who hears of a component's event: bindings that its template made, which last, and listeners that code adds and
/// removes. A listener that fails, or whose component was destroyed, takes nothing from the others.
/// </summary>
public abstract class ListenerList<TCall>
    where TCall : Delegate
{
    // Replaced with every change, so that a round of calls in progress keeps the list it began with.
    private TCall[] bindings = [];
    private TCall[] listeners = [];

    /// <summary>What the template bound; a copy of the component binds the same to its own surroundings.</summary>
    internal IEnumerable<MethodCall> Calls => bindings.Select(binding => binding.Target).OfType<MethodCall>();

    /// <summary>Makes a binding that belongs to the template.</summary>
    public void Bind(TCall call) => bindings = [.. bindings, call];

    public void Add(TCall call) => listeners = [.. listeners, call];

    /// <summary>Removes the listener that was added last with this very call; nothing happens when there is none.</summary>
    public void Remove(TCall call)
    {
        int index = Array.LastIndexOf(listeners, call);
        if (index >= 0)
            listeners = [.. listeners[..index], .. listeners[(index + 1)..]];
    }

    private protected void CallAll<T>(T value, Action<TCall, T> invoke)
    {
        TCall[] added = listeners;
        CallEach(bindings, value, invoke);
        CallEach(added, value, invoke);
    }

    private static void CallEach<T>(TCall[] calls, T value, Action<TCall, T> invoke)
    {
        foreach (TCall call in calls)
        {
            if (call.Target is not EngineObject { IsDestroyed: true })
                Safely.Call((call, value, invoke), static each => each.invoke(each.call, each.value));
        }
    }
}
