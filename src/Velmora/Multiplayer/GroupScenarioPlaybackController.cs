using Velmora.Core;
using Velmora.Core.Constants;
using Velmora.Engine.Objects;

namespace Velmora.Multiplayer;

/// <summary>
/// Keeps the stories of two players in step. Every start says whether it was accepted; until there is a partner, none is.
/// </summary>
public class GroupScenarioPlaybackController : Component
{
    /// <summary>The player holds up auto play.</summary>
    public bool IsPausedPlay { get; private set; }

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

    public virtual bool SetOnChoiceByPartner(Action<int> onChoice) => false;

    public virtual bool SetOnAbortSelectChoice(Action onAbort) => false;

    public virtual bool StartQTETiming() => false;

    public virtual bool StartQTEBarrage() => false;
}
