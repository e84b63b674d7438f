using Velmora.Data.User;
using Velmora.Scenario;
using Velmora.UI.Game;

namespace Velmora.Episodes;

// How the running script is steered.
public sealed partial class GameManager
{
    /// <summary>The story waits for the player's taps. Two players go on by themselves, one alone only when they wish.</summary>
    public bool IsPausedPlay { get; private set; } = true;

    public void PausePlay()
    {
        IsPausedPlay = true;
        ActiveThread.Alive()?.PauseAuto();
    }

    public void ResumePlay()
    {
        IsPausedPlay = false;
        ActiveThread.Alive()?.ResumeAuto();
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

        // Two didn't ask for lines that go on by themselves, and tell each other what they read.
        float patience = IsSolo ? 1 : 1.6f;
        ActiveThread.Alive()?.StartAuto(AutoModeWaitPerChar * patience, AutoModeWaitMin * patience);
    }

    /// <summary>Ends auto play.</summary>
    public void AutoStop()
    {
        ActiveThread.Alive()?.StopAuto();
        GameUIManager.FindInstance()?.OnPlovraAccelerateStops.Raise();
    }

    /// <summary>A tap ends auto play only for the line that it ends.</summary>
    protected override void OnFrame()
    {
        if (!IsPausedPlay && ActiveThread.Alive() is { AutoPlayMode: CommandThread.AutoMode.AUTO_DISABLED })
            AutoNormal();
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
}
