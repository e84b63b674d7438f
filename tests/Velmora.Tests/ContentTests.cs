using System.Reflection;
using Velmora.Engine;
using Velmora.Engine.Animation;
using Velmora.Engine.Templates;
using Velmora.Engine.Tests;

namespace Velmora.Tests;

/// <summary>Reads everything that the game is authored in, so that a wrong word is found before a player finds it.</summary>
public sealed class ContentTests : EngineTest
{
    [Fact]
    public void Every_template_scene_and_animation_can_be_built()
    {
        // Templates know the components of loaded assemblies.
        Assembly.Load("Velmora");

        string[] mistakes =
        [
            .. Check("Prefabs", path => _ = Resources.Load<Template>(path)!.Prototype),
            .. Check("Scenes", path => SceneFiles.Build(path["Scenes/".Length..])),
            .. Check("Animations", path => Resources.Load<AnimatorStates>(path)),
        ];
        Assert.Empty(mistakes);
    }

    private static IEnumerable<string> Check(string folder, Action<string> build)
    {
        string full = Path.Combine(Resources.Folder, folder);
        if (!Directory.Exists(full))
            return [];

        return Directory.GetFiles(full, "*.xml", SearchOption.AllDirectories)
            .Select(file => Path.ChangeExtension(Path.GetRelativePath(Resources.Folder, file), null).Replace('\\', '/'))
            .Select(path => Record.Exception(() => build(path)))
            .OfType<Exception>()
            .Select(exception => exception.Message);
    }
}
