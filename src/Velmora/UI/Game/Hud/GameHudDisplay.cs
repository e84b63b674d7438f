namespace Velmora.UI.Game.Hud;

/// <summary>The buttons around the story.</summary>
public interface GameHudDisplay
{
    bool Visible { get; set; }

    /// <summary>The player asks for the buttons.</summary>
    void OnTap();

    /// <summary>The story went on.</summary>
    void OnNext();

    /// <summary>A choice or a challenge opened.</summary>
    void OnOpenEventUI();

    void OnCloseEventUI();
}
