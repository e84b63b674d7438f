using System.Reflection;
using Velmora.Engine.Objects;

namespace Velmora.Engine.Templates;

/// <summary>The component types of the engine and of every loaded assembly that uses it, by name.</summary>
internal static class ComponentTypes
{
    private static readonly HashSet<Assembly> Known = [];
    private static readonly Dictionary<string, List<Type>> ByName = [];

    /// <summary>True when an assembly may have been loaded that was not searched yet.</summary>
    private static volatile bool isOld = true;

    static ComponentTypes() => AppDomain.CurrentDomain.AssemblyLoad += (_, _) => isOld = true;

    public static IEnumerable<string> Names => ByName.Keys;

    /// <summary>The types of this name; one that several namespaces have can also be given by its full name.</summary>
    public static IReadOnlyList<Type> Find(string name)
    {
        if (isOld)
            AddLoadedAssemblies();

        return ByName.TryGetValue(name, out List<Type>? found) ? found : [];
    }

    private static void AddLoadedAssemblies()
    {
        isOld = false;
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            if (Known.Add(assembly) && UsesEngine(assembly))
                Add(assembly);
        }
    }

    private static bool UsesEngine(Assembly assembly)
    {
        Assembly engine = typeof(Component).Assembly;
        string name = engine.GetName().Name!;
        return assembly == engine || assembly.GetReferencedAssemblies().Any(reference => reference.Name == name);
    }

    private static void Add(Assembly assembly)
    {
        foreach (Type type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.ContainsGenericParameters || !type.IsSubclassOf(typeof(Component)))
                continue;

            Add(type.Name, type);
            Add(type.FullName!, type);
        }
    }

    private static void Add(string name, Type type)
    {
        if (!ByName.TryGetValue(name, out List<Type>? types))
            ByName.Add(name, types = []);

        types.Add(type);
    }
}
