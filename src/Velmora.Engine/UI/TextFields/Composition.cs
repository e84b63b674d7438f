using Velmora.Engine.UI.Events;

namespace Velmora.Engine.UI.TextFields;

/// <summary>
/// Knows when keys belong to the system's input method. Japanese, for one, is typed by sound, and then the player chooses a spelling. On Linux
/// and macOS the graphics library tells of the keys all the same, though the text comes only with the choice.
/// </summary>
internal sealed class Composition
{
    /// <summary>So many seconds a text can lag behind quick fingers. One that comes later is a whole word.</summary>
    private const double Lag = 0.1;

    /// <summary>How many letters were typed that no text has come of yet.</summary>
    private int letters;

    private double lastLetter;

    /// <summary>Keeps from the game what the player says to the input method: Enter takes a spelling, and Escape leaves one.</summary>
    public void Step()
    {
        int before = letters;
        letters = EventSystem.Focus is null ? 0 : before + Input.LetterCount;
        if (Input.LetterCount > 0)
            lastLetter = Clock.RealTime;

        if (Input.TypedText.Length > 0)
            letters = Clock.RealTime - lastLetter > Lag ? 0 : Math.Max(0, letters - Input.TypedText.Length);

        if (EventSystem.Focus is null || before + letters == 0)
            return;

        foreach (Key key in Input.NewKeys)
        {
            Input.Take(key);
            letters = key is Key.Enter ? 0 : key is Key.Backspace ? Math.Max(0, letters - 1) : letters;
        }
    }
}
