using Velmora.UI.Framework;

namespace Velmora.Multiplayer;

/// <summary>Lies over the story while the player waits for the partner.</summary>
public sealed class ModalWaitingScenario : HXUIModal
{
    /// <summary>How the dialog shows its menu button.</summary>
    public enum Visibility
    {
        None = 0,
        Visible = 1,
        Invisible = 2,
    }
}
