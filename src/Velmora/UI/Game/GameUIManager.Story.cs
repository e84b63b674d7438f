using Velmora.Scenario.Commands;

namespace Velmora.UI.Game;

// How the story goes on and speaks, and what is remembered of the choice, lock or challenge in progress.
public partial class GameUIManager
{
    /// <summary>So many penalties end a choice or lock.</summary>
    public const int MaxPenalties = 4;

    /// <summary>Seconds that a letter takes where texts are typed.</summary>
    private const float LetterInterval = 0.01f;

    /// <summary>Seconds in which nobody has read a line: the second of two quick taps was not meant for it.</summary>
    private const double ShortestLook = 0.25;

    private double lineShownAt = double.NegativeInfinity;

    /// <summary>True while the newest line has only just come, and no tap can take it away.</summary>
    public bool IsLineNew => Clock.Time - lineShownAt < ShortestLook;

    /// <summary>Taps come to nothing.</summary>
    public bool LockedNext { get; set; }

    /// <summary>A choice or a challenge is open.</summary>
    public bool IsEnableEventUI { get; set; }

    /// <summary>A challenge is open.</summary>
    public bool IsEnableQTE { get; set; }

    /// <summary>How often somebody was away from the choice or lock that is open, as the server counts it.</summary>
    public int EventPenaltyNum { get; set; }

    /// <summary>A video that was started from the menu is running.</summary>
    public bool IsMenuPlayVideo { get; set; }

    /// <summary>The player taps the story.</summary>
    public void Next()
    {
        if (LockedNext || IsLineNew)
            return;

        GameManager.Instance.Next();
        GameManager.Instance.AutoStop();
        GameUI.Alive()?.OnNext();
    }

    /// <summary>Asks the buttons to show themselves.</summary>
    public void ShowUI() => GameUI.Alive()?.OnTap();

    /// <inheritdoc cref="Text.GameTextDisplay.AddDialog"/>
    public virtual void AddTextDialog(string speakerName, string nameColor, string characterId, string position)
    {
        // A finger that is down already was not meant for this line.
        TapEvent.Alive()?.TouchCancel = true;
        lineShownAt = Clock.Time;
        GameText.Alive()?.AddDialog(speakerName, nameColor, characterId, position);
    }

    public virtual void ChangeSpeakerText(string speakerName) => GameText.Alive()?.SetSpeakerName(speakerName);

    public virtual void ChangeText(string text, bool isTyped) => GameText.Alive()?.SetContext(text, isTyped, LetterInterval);

    public virtual void RestartTextAnimation() => GameText.Alive()?.RestartAnimation();

    public void ClearTextDialog() => GameText.Alive()?.ClearDialog();

    public void ChangeTextDialogPosition(string position) => GameText.Alive()?.ChangePosition(position);

    public void RestoreLogHistory(IReadOnlyCollection<TextCommand>? lines) => GameText.Alive()?.RestoreLogHistory(lines);

    private void ClearStoryState()
    {
        Paused = LockedNext = IsEnableEventUI = IsEnableQTE = IsMenuPlayVideo = false;
        EventPenaltyNum = 0;
        lineShownAt = double.NegativeInfinity;
    }
}
