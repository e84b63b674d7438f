using Velmora.Data.User;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Modules;

namespace Velmora.Scenario.Running;

/// <summary>
/// Keeps in the save what the stage looked like when a block began once more. Of the ways through a block only the last is
/// replayed, so what the earlier ones left on stage, and what they fixed for the rest of the chapter, has to come from here.
/// </summary>
internal static class SceneMemory
{
    private static UserSaveData? Save => GameManager.Instance.LoadedSaveData;

    public static void Keep(ScenarioCommand start) =>
        Save?.RestartScenes[start.Id] = new RestartScene(SceneStateManager.GetState().ToJson(), new(Save.Data.Texts));

    /// <summary>Whether a block has begun once more, also before the player came back.</summary>
    public static bool Has(ScenarioCommand start) => Save?.RestartScenes.ContainsKey(start.Id) == true;

    /// <summary>Takes over the kept scene, if there is one.</summary>
    public static void Recall(ScenarioCommand start)
    {
        if (Save?.RestartScenes.GetValueOrDefault(start.Id) is not { } scene)
            return;

        SceneStateManager.ResetState();
        SceneStateManager.GetState().FromJson(scene.State);
        StagePlaces.Complete(SceneStateManager.GetState());
        SceneStateManager.GetState().ResetImmediate();
        foreach ((string name, string text) in scene.Texts)
            Save.Data.Texts[name] = text;
    }

    public static void Forget(ScenarioCommand start) => Save?.RestartScenes.Remove(start.Id);
}
