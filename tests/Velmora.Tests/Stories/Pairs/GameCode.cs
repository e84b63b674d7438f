using System.Reflection;
using System.Runtime.Loader;

namespace Velmora.Tests.Stories.Pairs;

/// <summary>The game and its tests once more, for another player in the same process; the libraries are everybody's.</summary>
internal sealed class GameCode() : AssemblyLoadContext("player")
{
    protected override Assembly? Load(AssemblyName assemblyName) => assemblyName.Name!.StartsWith("Velmora", StringComparison.Ordinal)
        ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, $"{assemblyName.Name}.dll"))
        : null;
}
