using Velmora.Core;
using Velmora.Core.Constants;
using Velmora.Engine.UI.Events;
using Velmora.Minigames;
using Velmora.Multiplayer;
using Velmora.Scenario.Commands;
using Velmora.Scenario.Commands.Blocks;
using Velmora.UI.Framework;

namespace Velmora.UI.Game;

/// <summary>
/// The interface of an episode: what the story reaches of it, and what it remembers of the choice or puzzle in progress.
/// The pages themselves are still to come; until then the story waits where it asks for one.
/// </summary>
public class GameUIManager : SingletonComponent<GameUIManager>
{
    /// <summary>Auto play began.</summary>
    public BoundEvent OnPlovraAccelerate { get; } = new();

    /// <summary>Auto play ended.</summary>
    public BoundEvent OnPlovraAccelerateStops { get; } = new();

    public GameTextDisplay? GameText { get; set; }

    public GameHudDisplay? GameUI { get; set; }

    public GameEventTimer? GameEventTimer { get; set; }

    public FadeScreenUI? FadeScreen { get; set; }

    public bool Paused { get; set; }

    public bool TextBoxHidden { get; set; } = true;

    public bool UIHidden { get; set; } = true;

    /// <summary>A choice or a challenge is open.</summary>
    public bool IsEnableEventUI { get; set; }

    /// <summary>A challenge is open.</summary>
    public bool IsEnableQTE { get; set; }

    /// <summary>The open choice was answered by this player.</summary>
    public bool IsSelectedChoice { get; set; }

    /// <summary>The choices in progress, by the id of their last command.</summary>
    public Dictionary<int, bool> IsProccessingChoiceDict { get; } = [];

    /// <summary>A dial lock is in progress.</summary>
    public bool IsProccessingCryptograph { get; set; }

    /// <summary>The conditions in progress that ask for a character, by the id of their last command.</summary>
    public List<int> IsProccessingCharacterBranchList { get; } = [];

    /// <summary>Where the options lead that were taken in the choice in progress.</summary>
    public List<int> SelectedChoiceCommandIdList { get; } = [];

    /// <summary>Tries left in the choice or dial lock in progress.</summary>
    public int CurrentLife { get; set; }

    public int EventPenaltyNum { get; set; }

    /// <summary>Forgets the choice, lock or challenge in progress.</summary>
    public void Clear()
    {
        IsEnableEventUI = IsEnableQTE = IsSelectedChoice = IsProccessingCryptograph = false;
        IsProccessingChoiceDict.Clear();
        SelectedChoiceCommandIdList.Clear();
        CurrentLife = EventPenaltyNum = 0;
    }

    /// <summary>Begins a line in the text box; its speaker and its text follow.</summary>
    public virtual void AddTextDialog(string speakerName, string nameColor, string characterId, string position)
    {
    }

    public virtual void ChangeSpeakerText(string speakerName)
    {
    }

    public virtual void ChangeText(string text, bool useTypeAnimation)
    {
    }

    public virtual void RestartTextAnimation()
    {
    }

    public virtual ChoiceSelectPageWindow? OpenChoiceSelect(
        ChoiceStartCommand choice, PlayType answerType, bool isFirstTime, int currentLife, List<int> selectedIds) => null;

    public virtual QTEPageWindow? OpenQTE(EventCommand command) => null;

    public virtual QTEPageWindow? OpenBarrageQTE(EventCommand command) => null;

    public virtual void OpenCryptograph(CryptographData data, Action<CryptographAnswer> onResult, Action onClosed)
    {
    }

    /// <summary>Offers to go on from either command; 0 stands for none.</summary>
    public virtual void OpenGameOver(int continueCommandId, int skipCommandId, Action? onResult)
    {
    }

    public virtual HXUIBase? ShowLoading(bool hideOtherModals, HXUIManager.LoadingKind kind) => null;

    public virtual HXUIBase? ShowWaitingScenario(bool isTimed, ModalWaitingScenario.Visibility menuButton) => null;
}
