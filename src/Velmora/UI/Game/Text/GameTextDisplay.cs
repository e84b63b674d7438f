using Velmora.Scenario.Commands;

namespace Velmora.UI.Game.Text;

/// <summary>The text box of an episode. A line is added first, then gets its speaker and its text.</summary>
public interface GameTextDisplay
{
    /// <summary>How opaque the backgrounds are, from 0 to 1.</summary>
    float DialogBoxAlpha { get; set; }

    /// <summary>True while letters still appear one by one.</summary>
    bool TypeWriting { get; }

    void Open();

    void Hide();

    /// <summary>Begins a line.</summary>
    /// <param name="speakerName">As the player reads it; empty for narration.</param>
    /// <param name="nameColor">The name of the plate's colour: "red", "blue" or "gray".</param>
    /// <param name="characterId">Who speaks, if the script names a character.</param>
    /// <param name="position">The side where the speaker stands: "left" or "right"; anything else is the centre.</param>
    void AddDialog(string speakerName, string nameColor, string characterId, string position);

    /// <summary>Removes all lines.</summary>
    void ClearDialog();

    /// <summary>Shows texts that were read before the episode was left.</summary>
    void RestoreLogHistory(IReadOnlyCollection<TextCommand>? lines);

    string GetSpeakerName();

    void SetSpeakerName(string speakerName);

    string GetContext();

    /// <summary>Gives the line its text, letter by letter where that is wished and the box can do it.</summary>
    void SetContext(string text, bool useTypeAnimation, float letterInterval);

    /// <summary>Moves the line to a side of the stage.</summary>
    void ChangePosition(string position);

    /// <summary>Types the text again from its first letter.</summary>
    void RestartAnimation();

    /// <summary>Shows the whole text at once.</summary>
    void CompleteTypeAnimation();
}
