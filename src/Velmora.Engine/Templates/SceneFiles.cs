using Velmora.Engine.Objects;

namespace Velmora.Engine.Templates;

/// <summary>The scenes that the game brings along.</summary>
internal static class SceneFiles
{
    public static bool Exists(string name) => false;

    public static IReadOnlyList<SceneObject> Build(string name) => throw new FileNotFoundException($"There is no scene '{name}'.");
}
