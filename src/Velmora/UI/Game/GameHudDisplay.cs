namespace Velmora.UI.Game;

/// <summary>The buttons around the story.</summary>
public interface GameHudDisplay
{
    /// <summary>A choice or a challenge opened.</summary>
    void OnOpenEventUI();

    void OnCloseEventUI();
}
