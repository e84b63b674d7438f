using Velmora.Scenario.Commands;
using Velmora.UI.Game.Text;

namespace Velmora.Tests.UI.Game;

/// <summary>A text box that shows nothing.</summary>
internal sealed class FakeTextBox : GameTextDisplay
{
    public float DialogBoxAlpha { get; set; }

    public bool TypeWriting { get; set; }

    /// <summary>How often the box was opened and hidden.</summary>
    public List<string> Calls { get; } = [];

    public void Open() => Calls.Add("open");

    public void Hide() => Calls.Add("hide");

    public void AddDialog(string speakerName, string nameColor, string characterId, string position)
    {
    }

    public void ClearDialog()
    {
    }

    public void RestoreLogHistory(IReadOnlyCollection<TextCommand>? lines)
    {
    }

    public string GetSpeakerName() => "";

    public void SetSpeakerName(string speakerName)
    {
    }

    public string GetContext() => "";

    public void SetContext(string text, bool useTypeAnimation, float letterInterval)
    {
    }

    public void ChangePosition(string position)
    {
    }

    public void RestartAnimation()
    {
    }

    public void CompleteTypeAnimation() => TypeWriting = false;
}
