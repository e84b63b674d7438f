using System.Reflection;

namespace Velmora.Engine.Objects;

public sealed partial class SceneObject
{
    /// <summary>
    /// Calls a method by its name, with a text or else without argument, on every component that has one.
    /// False when none has.
    /// </summary>
    public bool SendMessage(string method, string? text)
    {
        bool isHeard = false;
        foreach (Component component in GetComponents<Component>().ToArray())
        {
            Type type = component.GetType();
            MethodInfo? taking = MethodFinder.Find(type, method, typeof(string));
            if ((taking ?? MethodFinder.Find(type, method)) is not { } found)
                continue;

            isHeard = true;
            Safely.Call(() => found.Invoke(component, BindingFlags.DoNotWrapExceptions, null, taking is null ? [] : [text], null));
        }

        return isHeard;
    }
}
