using System.Reflection;
using Velmora.Engine.Objects;

namespace Velmora.Engine.UI.Events;

/// <summary>
/// A binding that a template made: a method of a component, called without argument, with a fixed one, or with the
/// value of the event.
/// </summary>
internal sealed class MethodCall(Component target, MethodInfo method, object? argument, bool passesValue)
{
    public Component Target => target;

    public object? Argument => argument;

    public void Run() => Run<object?>(null);

    public void Run<T>(T value)
    {
        if (target.IsDestroyed)
            return;

        object?[] arguments = method.GetParameters().Length == 0 ? [] : [passesValue ? value : argument];
        method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }

    /// <summary>The same call on the components of a copy.</summary>
    public MethodCall On(Component otherTarget, object? otherArgument) => new(otherTarget, method, otherArgument, passesValue);
}
