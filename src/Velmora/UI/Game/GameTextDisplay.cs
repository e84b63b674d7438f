namespace Velmora.UI.Game;

/// <summary>The text box of an episode.</summary>
public interface GameTextDisplay
{
    /// <summary>True while letters still appear one by one.</summary>
    bool TypeWriting { get; }

    /// <summary>Shows the whole text at once.</summary>
    void CompleteTypeAnimation();
}
