using Velmora.Data.User;
using Velmora.Engine.Objects;
using Velmora.Engine.Platform;
using Velmora.Scenario;
using Velmora.Scenario.Parsing;
using Velmora.UI.Game;

namespace Velmora.Core;

// How the running script is steered.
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

    public void Pause() => ActiveThread.Alive()?.Pause();

    /// <summary>The player taps the story: auto play ends, and the script goes on.</summary>
    public void Next()
    {
        ActiveThread.Alive()?.StopAuto();
        ActiveThread.Alive()?.Next();
    }

    /// <summary>Fast forward.</summary>
    public void Auto()
    {
        GameUIManager.FindInstance()?.OnPlovraAccelerate.Raise();
        ActiveThread.Alive()?.StartAutoDebug();
    }

    /// <summary>Lets the story go on by itself when a text has had its time to be read.</summary>
    public void AutoNormal()
    {
        GameUIManager.FindInstance()?.OnPlovraAccelerate.Raise();
        ActiveThread.Alive()?.StartAuto(AutoModeWaitPerChar, AutoModeWaitMin);
    }

    /// <summary>Ends auto play.</summary>
    public void AutoStop()
    {
        ActiveThread.Alive()?.StopAuto();
        GameUIManager.FindInstance()?.OnPlovraAccelerateStops.Raise();
    }

    /// <summary>Chooses how fast the story goes on by itself, from 0 (slow) to 1.</summary>
    public void SetAutoSpeed(float percent)
    {
        if (UserDataManager.FindInstance() is { } user)
            user.UserLocal.AutoDialogSpeed = percent;

        float speed = Math.Clamp(percent, 0, 1);
        AutoModeWaitMin = 3 - (2 * speed);
        AutoModeWaitPerChar = 0.05f - (0.04f * speed);
    }

    public float GetAutoModeSpeed() =>
        (Math.Clamp((3 - AutoModeWaitMin) / 2, 0, 1) + Math.Clamp((0.05f - AutoModeWaitPerChar) / 0.04f, 0, 1)) / 2;

    /// <summary>Leaves the episode.</summary>
    public void BackToHome() => Stop();
}
