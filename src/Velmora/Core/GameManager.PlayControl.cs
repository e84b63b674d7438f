using Velmora.Engine.Objects;
using Velmora.Engine.Platform;
using Velmora.Scenario;
using Velmora.Scenario.Parsing;
using Velmora.UI.Game;

namespace Velmora.Core;

// How the running script is started and steered.
public sealed partial class GameManager
{
    /// <summary>
    /// Starts a script at the saved command; it plays once its thread is told to run. A script that cannot be read is reported
    /// to the player, who then leaves the episode.
    /// </summary>
    /// <param name="text">The whole script.</param>
    /// <param name="name">Names the script in messages, and its thread.</param>
    public bool StartGameV1(string text, string name)
    {
        if (Engine.Alive() is not { } engine)
            throw new InvalidOperationException("A script needs the story engine to be loaded.");

        int commandId = LoadedSaveData?.CommandId ?? 1;
        var thread = new SceneObject(name, engine.SceneObject).AddComponent<CommandThreadV1>();

        try
        {
            thread.Init(engine, text, commandId, name);
        }
        catch (ScriptException error)
        {
            Log.Exception(error);
            thread.SceneObject.Destroy();

            GlobalSceneManager.ShowMessageModal(error.Message, "", BackToHome);
            return false;
        }

        ActiveThread = thread;
        thread.Load(commandId);
        return true;
    }

    /// <summary>Makes the script go on at another command.</summary>
    public void JumpCommand(int commandId) => ActiveThread.Alive()?.Jump(commandId);

    /// <summary>Ends auto play.</summary>
    public void AutoStop()
    {
        ActiveThread.Alive()?.StopAuto();
        GameUIManager.FindInstance()?.OnPlovraAccelerateStops.Raise();
    }

    /// <summary>Leaves the episode.</summary>
    public void BackToHome() => Stop();
}
