using Velmora.Scenario.Commands;
using Velmora.Scenario.Modules.Characters;

namespace Velmora.Scenario.Running;

/// <summary>
/// Keeps in the save what the stage looked like when a block began once more. Of the ways through a block only the last is
/// replayed, so what the earlier ones left on stage has to come from here.
/// </summary>
internal static class SceneMemory
{
    private static Dictionary<int, string>? Scenes => GameManager.Instance.LoadedSaveData?.RestartScenes;

    public static void Keep(ScenarioCommand start)
    {
        SceneState scene = SceneStateManager.GetState();
        scene.GetPermanent<CharacterModule.PermanentState>().permanentVars = CharacterModule.PermanentVars;
        Scenes?[start.Id] = scene.ToJson();
    }

    /// <summary>Whether a block has begun once more, also before the player came back.</summary>
    public static bool Has(ScenarioCommand start) => Scenes?.ContainsKey(start.Id) == true;

    /// <summary>Takes over the kept scene, if there is one.</summary>
    public static void Recall(ScenarioCommand start)
    {
        if (Scenes?.GetValueOrDefault(start.Id) is not { } scene)
            return;

        SceneStateManager.ResetState();
        SceneStateManager.GetState().FromJson(scene);
        SceneStateManager.GetState().ResetImmediate();
        foreach ((string variable, string value) in SceneStateManager.GetState().GetPermanent<CharacterModule.PermanentState>().permanentVars ?? [])
            CharacterModule.PermanentVars?[variable] = value;
    }

    public static void Forget(ScenarioCommand start) => Scenes?.Remove(start.Id);
}
