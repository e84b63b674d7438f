using System.Reflection;

namespace Velmora.Engine.Objects;

/// <summary>Finds methods that are called by their name, private and inherited ones too.</summary>
internal static class MethodFinder
{
    private const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The methods of a component's own classes, the most derived first.</summary>
    public static IEnumerable<MethodInfo> All(Type? type)
    {
        for (; type is not null && type != typeof(Component); type = type.BaseType)
        {
            foreach (MethodInfo method in type.GetMethods(Own))
                yield return method;
        }
    }

    public static MethodInfo? Find(Type type, string name, params Type[] arguments) => All(type).FirstOrDefault(method =>
        method.Name == name && method.GetParameters().Select(parameter => parameter.ParameterType).SequenceEqual(arguments));
}
