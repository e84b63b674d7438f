namespace Velmora.Engine.UI.Events;

/// <summary>An event of a component that templates can bind and code can listen to.</summary>
public sealed class BoundEvent : ListenerList<Action>, IBindable
{
    IEnumerable<MethodCall> IBindable.Calls => Calls;

    void IBindable.Bind(MethodCall call) => Bind(call.Run);

    public void Raise() => CallAll(0, static (call, _) => call());
}

/// <inheritdoc cref="BoundEvent"/>
public sealed class BoundEvent<T> : ListenerList<Action<T>>, IBindable
{
    IEnumerable<MethodCall> IBindable.Calls => Calls;

    void IBindable.Bind(MethodCall call) => Bind(call.Run<T>);

    public void Raise(T value) => CallAll(value, static (call, value) => call(value));
}
