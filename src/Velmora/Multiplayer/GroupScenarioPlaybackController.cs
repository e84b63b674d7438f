using Velmora.Core.Constants;
using Velmora.Scenario;

namespace Velmora.Multiplayer;

/// <summary>
/// Lets a story go on by itself, and keeps those of two players in step. Every start of the latter says whether it was accepted;
/// until there is a partner, none is.
/// </summary>
public class GroupScenarioPlaybackController : Component
{
    /// <summary>The story waits for the player's taps. Who plays alone reads at their own pace until they wish otherwise.</summary>
    public bool IsPausedPlay { get; private set; } = true;

    public void PausePlay()
    {
        IsPausedPlay = true;
        GameManager.Instance.ActiveThread.Alive()?.PauseAuto();
    }

    public void ResumePlay()
    {
        IsPausedPlay = false;
        GameManager.Instance.ActiveThread.Alive()?.ResumeAuto();
    }

    /// <summary>Waits until both players stand on the same command, and saves there.</summary>
    public virtual bool StartSyncCommand(Action onSynced) => false;

    /// <summary>Waits until both players are about to repeat a choice.</summary>
    public virtual bool StartSyncRestartChoiceCommand(Action onSynced) => false;

    public virtual bool StartSelectChoices(int choiceStartCommandId, PlayType playType) => false;

    /// <summary>Puts this player's choice to the partner.</summary>
    /// <param name="choiceCommandId">The option.</param>
    /// <param name="productKey">What has to be bought for it; empty for nothing.</param>
    /// <param name="onAgreed">Called once the choice holds for both.</param>
    /// <param name="onFailed">Called when the two cannot agree.</param>
    public virtual bool SelectChoice(int choiceCommandId, string productKey, Action onAgreed, Action onFailed) => false;

    /// <summary>The time for the choice is up.</summary>
    public virtual bool AbortSelectChoice(int choiceStartCommandId) => false;

    public virtual bool SetOnChoiceByPartner(Action<int> onChoice) => false;

    public virtual bool SetOnAbortSelectChoice(Action onAbort) => false;

    public virtual bool StartQTETiming() => false;

    public virtual bool StartQTEBarrage() => false;

    protected override void OnWake()
    {
        if (GameManager.FindInstance() is { } game)
            game.GroupScenarioPlaybackController = this;
    }

    /// <summary>A tap ends auto play only for the line that it ends.</summary>
    protected override void OnFrame()
    {
        if (!IsPausedPlay && GameManager.Instance.ActiveThread.Alive() is { AutoPlayMode: CommandThread.AutoMode.AUTO_DISABLED })
            GameManager.Instance.AutoNormal();
    }
}
